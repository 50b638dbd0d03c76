#pragma once
#include "engine/scenes/component.h"

namespace client {

// On the node of a shown window: the panel and the depth that PopupUtil gave it. They go back when the node ends,
// whoever ends it.
class WindowPlace : public Component {
 public:
  Ref<Node> panel;
  int layer = 0;
  int depth = 0;
  bool taken = false;  // until panel and depth have been given back

  void onDestroy() override;
};

}  // namespace client
