/*
 * Turns points between world, viewport and screen, and keeps track of the cameras that are
 * switched on. The viewport is the middle step: `halfExtent` tells how much is seen at a distance,
 * the node's position and rotation lead to the world, and the screen's size leads to pixels. `all`
 * and `main` read one shared list, which `onEnable` and `onDisable` keep in the order of creation.
 */
#include "engine/space/camera.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/assets/texture.h"
#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/space/space_forms.h"

namespace engine {
namespace {
// The 1 keeps z, the distance, unchanged: on a screen of 800 by 600 the point (400, 300, 5) is
// (0.5, 0.5, 5) in the viewport.
glm::vec3 screenSize() {
  auto& application = the<Application>();
  return {application.screenWidth, application.screenHeight, 1};
}

// Sorted by `serial_`. The pointers own nothing, so a camera has to leave the list before it goes.
struct EnabledCameras {
  std::vector<Camera*> bySerial;
};
}  // namespace

void Camera::onEnable() {
  auto& cameras = the<EnabledCameras>().bySerial;
  // Goes before the first later camera, so one that is switched on again returns to its old place:
  // 2 enters 1, 4 between them.
  cameras.insert(std::find_if(cameras.begin(), cameras.end(), [&](Camera* other) { return other->serial_ > serial_; }),
                 this);
}
void Camera::onDisable() { std::erase(the<EnabledCameras>().bySerial, this); }

std::vector<Camera*> Camera::all() {
  // A copy, so that dropping ended cameras leaves the shared list alone and callers may switch
  // cameras while they go through it.
  auto cameras = the<EnabledCameras>().bySerial;
  std::erase_if(cameras, [](Camera* camera) { return camera->ended(); });
  return cameras;
}

Camera* Camera::main() {
  for (Camera* camera : the<EnabledCameras>().bySerial) {
    if (camera->isMain && !camera->ended()) return camera;
  }
  return nullptr;
}

float Camera::aspect() { return screenSize().x / screenSize().y; }

glm::vec2 Camera::halfExtent(float distance) const {
  // With a field of view of 90 degrees and a distance of 2 the half height is 2 * tan(45°) = 2. An
  // orthographic camera sees the same height at every distance.
  float height = orthographic ? orthographicSize : distance * std::tan(glm::radians(fieldOfView) / 2);
  return {height * aspect(), height};
}

glm::vec3 Camera::viewportToWorld(glm::vec3 point) const {
  // Moves 0 … 1 to -1 … 1 around the middle: 0.75 lies half of the half extent to the right.
  glm::vec2 offset = (glm::vec2(point) * 2.0f - 1.0f) * halfExtent(point.z);
  return node().worldPosition() + node().worldRotation() * glm::vec3(offset, point.z);
}

// Undoes `viewportToWorld` step by step. Behind a perspective camera z and the half extents are
// negative, so x and y come out mirrored.
glm::vec3 Camera::worldToViewport(glm::vec3 point) const {
  glm::vec3 seen = glm::inverse(node().worldRotation()) * (point - node().worldPosition());
  glm::vec2 half = halfExtent(seen.z);
  // Dividing by 0 would give no usable point, so the middle stands for it.
  if (half.x == 0 || half.y == 0) return {0.5f, 0.5f, seen.z};  // in the eye itself
  return {glm::vec2(seen) / half * 0.5f + 0.5f, seen.z};
}

glm::vec3 Camera::screenToWorld(glm::vec3 point) const { return viewportToWorld(point / screenSize()); }
glm::vec3 Camera::worldToScreen(glm::vec3 point) const { return worldToViewport(point) * screenSize(); }

Ray Camera::rayThrough(glm::vec2 screenPoint) const {
  // Two points a unit of depth apart give the direction for both kinds: spreading from the eye in
  // perspective, parallel to the z axis when orthographic.
  glm::vec3 from = screenToWorld({screenPoint, nearClip}), to = screenToWorld({screenPoint, nearClip + 1});
  return {from, glm::normalize(to - from)};
}

void describe(Class<Camera> c) {
  c.base<Component>()
      .field<&Camera::orthographic>("orthographic")
      .field<&Camera::orthographicSize>("orthographicSize")
      .field<&Camera::fieldOfView>("fieldOfView")
      .field<&Camera::nearClip>("nearClip")
      .field<&Camera::farClip>("farClip")
      .field<&Camera::depth>("depth")
      .field<&Camera::cullingMask>("cullingMask")
      .field<&Camera::clears>("clears")
      .field<&Camera::isMain>("isMain")
      .field<&Camera::viewport>("viewport")
      .field<&Camera::target>("target")
      .classProperty<&Camera::all>("all")
      .classProperty<&Camera::main>("main")
      .method<&Camera::rayThrough>("rayThrough")
      .classProperty<&Camera::aspect>("aspect")
      .method<&Camera::viewportToWorld>("viewportToWorld")
      .method<&Camera::worldToViewport>("worldToViewport")
      .method<&Camera::screenToWorld>("screenToWorld")
      .method<&Camera::worldToScreen>("worldToScreen");
}

}  // namespace engine
