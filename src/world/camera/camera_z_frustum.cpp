#include "world/camera/camera_z_frustum.h"

#include "actors/model/utils.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"

namespace client {

CameraZFrustum::Plane CameraZFrustum::Plane::through(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
  const glm::vec3 across = glm::cross(b - a, c - a);
  const float length = glm::length(across);
  if (!(length > 0)) return {};
  return {across / length, -glm::dot(across / length, a)};
}

void CameraZFrustum::CalcZFrustumPanel(const Camera& camera) {
  presentView_.assign({{camera.fieldOfView, camera.nearClip, camera.farClip},
                       {Camera::aspect(), camera.orthographic, camera.orthographicSize}});
  for (const Node* node = &camera.node(); node; node = node->parent()) {
    presentView_.insert(presentView_.end(), {node->position(), node->angles(), node->scale()});
  }
  if (presentView_ == view_) return;
  view_ = presentView_;

  enum { topLeft, topRight, bottomLeft, bottomRight };
  const auto near = Utils::CalcCameraCornersByDistance(camera, camera.nearClip);
  const auto far = Utils::CalcCameraCornersByDistance(camera, camera.farClip);
  planes_ = {
      Plane::through(near[bottomLeft], far[bottomLeft], far[topLeft]),       // left
      Plane::through(near[bottomRight], near[topRight], far[topRight]),      // right
      Plane::through(far[bottomRight], far[topRight], far[topLeft]),         // far
      Plane::through(near[topLeft], far[topLeft], far[topRight]),            // up
      Plane::through(near[bottomRight], far[bottomRight], far[bottomLeft]),  // down
  };
}

}  // namespace client
