#pragma once
#include <vector>

#include "engine/scenes/component.h"

namespace client {

// Hands the scripts the objects that a window or a part of a scene is made of, so that they need not search for them.
class UIRefRoot : public Component {
 public:
  std::vector<Ref<Object>> Objects;

  // The component on the window in which a node lies. Parts of windows, named "…Panel", have such components too: those
  // are passed over unless nothing lies above them. Null when there is none at all.
  static UIRefRoot* ofWindow(const Node* node);
};
void describe(Class<UIRefRoot> c);

}  // namespace client
