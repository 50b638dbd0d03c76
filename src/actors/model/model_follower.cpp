#include "actors/model/model_follower.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/scenes/node.h"

namespace client {

void ModelFollower::SetFollowTarget(Node* posTarget, Node* angleTarget, glm::vec3 offset) {
  targetPosTran_ = posTarget;
  targetAngleTran_ = angleTarget;
  this->offset = offset;
}

void ModelFollower::onFixedStep() {
  if (!targetPosTran_) return;
  const float part = std::clamp(smothing * the<Time>().fixedStep, 0.0f, 1.0f);
  node().setWorldPosition(glm::mix(node().worldPosition(), targetPosTran_->worldPosition() + offset, part));
  if (targetAngleTran_) node().setWorldRotation(targetAngleTran_->worldRotation());
}

void describe(Class<ModelFollower> c) {
  c.base<Component>()
      .method<&ModelFollower::SetFollowTarget>("SetFollowTarget")
      .field<&ModelFollower::smothing>("smothing")
      .field<&ModelFollower::offset>("offset");
}

}  // namespace client
