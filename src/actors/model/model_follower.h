#pragma once
#include <glm/vec3.hpp>

#include "engine/scenes/component.h"

namespace client {

// Lets its node trail behind one node, and turn with another.
class ModelFollower : public Component {
 public:
  void SetFollowTarget(Node* posTarget, Node* angleTarget, glm::vec3 offset);

  float smothing = 3;  // the part of the remaining way that it makes up in a second
  glm::vec3 offset{0};

  void onFixedStep() override;

 private:
  Ref<Node> targetPosTran_, targetAngleTran_;
};

void describe(Class<ModelFollower> c);

}  // namespace client
