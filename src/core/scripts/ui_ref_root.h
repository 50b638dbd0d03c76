#pragma once
#include <vector>

#include "engine/scenes/component.h"

namespace client {

// Hands the scripts the objects that a window or a part of a scene is made of, so that they need not search for them.
class UIRefRoot : public Component {
 public:
  std::vector<Ref<Object>> Objects;

  // That of the window in which a node lies: parts of windows, named "…Panel", have one of their own. None without any.
  static UIRefRoot* ofWindow(const Node* node);
};
void describe(Class<UIRefRoot> c);

}  // namespace client
