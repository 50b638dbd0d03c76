#pragma once
#include "engine/scenes/component.h"

namespace client {

// On the node of a shown window: what it was given. Whoever ends the window, it goes back.
class WindowPlace : public Component {
 public:
  Ref<Node> panel;
  int layer = 0;
  int depth = 0;
  bool taken = false;

  void onDestroy() override;
};

}  // namespace client
