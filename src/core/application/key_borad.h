#pragma once
#include "engine/scenes/component.h"

namespace client {

// A component without a purpose: stored scenes still have it, so it removes itself when they load.
class KeyBorad : public Component {
 public:
  void onCreate() override { destroy(); }
};

}  // namespace client
