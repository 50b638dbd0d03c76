#pragma once
#include "engine/objects/object.h"
#include "world/camera/camera_z_frustum.h"

namespace client {

// One stay in the game world; `GlobalVar::gameWorld` while it lasts.
class GameWorld : public Object {
 public:
  void init();
  void destroy();

  // Whether the camera sees some of a sphere.
  bool isInView(float x, float z, float radius) const;  // one on the ground
  bool isInView2(glm::vec3 center, float radius) const { return zFrustum.IsZFrustumInSphere(center, radius); }
  void CalcZFrustumPanel();  // after the camera has moved, turned or zoomed

  CameraZFrustum zFrustum;

 private:
  void cull();
};

}  // namespace client
