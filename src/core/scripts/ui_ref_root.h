#pragma once
#include <vector>

#include "engine/component.h"

namespace client {
using namespace engine;

// Hands the scripts the objects that a window or a part of a scene is made of, so that they need not search for them.
class UIRefRoot : public Component {
 public:
  std::vector<Ref<Object>> Objects;
};
void describe(Class<UIRefRoot> c);

}  // namespace client
