#pragma once
#include "engine/scenes/component.h"

namespace client {

// A component without a purpose: stored templates still have it, so it removes itself when they load.
class KeyBorad : public Component {
 public:
  void onCreate() override { destroy(); }
};
void describe(Class<KeyBorad> c);

}  // namespace client
