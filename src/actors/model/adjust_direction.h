#pragma once
#include "engine/scenes/node.h"

namespace client {

// Keeps its node upright, however its parents turn.
class AdjustDirection : public Component {
 public:
  void onLateFrame() override { node().setWorldAngles({0, 0, 180}); }
};

}  // namespace client
