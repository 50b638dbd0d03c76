#pragma once
#include "engine/objects/object.h"
#include "world/camera/camera_z_frustum.h"

namespace client {

class CameraViewHandle;

// One stay in the game world; `GlobalVar::gameWorld` while it lasts.
class GameWorld : public Object {
 public:
  void init();
  void destroy();

  // Whether the camera sees some of a sphere.
  bool isInView(float x, float z, float radius) const;  // one on the ground
  bool isInView2(glm::vec3 center, float radius) const { return zFrustum.IsZFrustumInSphere(center, radius); }
  void CalcZFrustumPanel();  // after the camera has moved, turned or zoomed

  void initCamera();
  CameraViewHandle* getCameraViewHandle() const { return viewHandle_.get(); }  // null without a camera

  CameraZFrustum zFrustum;
  float oldAutoCameraToNpcFov = 0,
        oldAutoCameraToPlayerFov = 0;  // where a glide ends when the player stops; 0: nowhere

 private:
  void cull();

  Ref<CameraViewHandle> viewHandle_;
};

}  // namespace client
