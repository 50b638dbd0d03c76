#pragma once
#include "engine/scenes/component.h"

namespace engine {

// Where items can be dropped.
class DropArea : public Component {
 public:
  Ref<Node> target;  // the new parent of dropped items; null for its own node
};

void describe(Class<DropArea> c);

}  // namespace engine
