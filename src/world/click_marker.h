#pragma once
#include <glm/vec2.hpp>
#include <memory>

#include "engine/objects/object.h"

namespace engine {
class Node;
}

namespace client {

class ModelEffect;

// The effect on the ground where the player has tapped.
class ClickMarker {
 public:
  void build();  // in place of an earlier marker
  void remove();
  void show(bool isActive, glm::vec2 point);  // plays the effect from its beginning

 private:
  Ref<Node> effectPos_;
  std::shared_ptr<ModelEffect> fxObj_;
};

}  // namespace client
