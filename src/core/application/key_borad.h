#pragma once
#include "engine/scenes/component.h"

namespace client {

// Stored scenes still carry it; it takes itself away.
class KeyBorad : public Component {
 public:
  void onCreate() override { destroy(); }
};

}  // namespace client
