#pragma once
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {
class Camera;
class Node;
}  // namespace engine

namespace client {

// The world's camera in the first scene, "camRoot/camRoot2/Main Camera": the root stands on the followed actor, the
// pivot below it turns. Each is null when the scene lacks it; that is logged once.
class CameraRig {
 public:
  Camera* camera();  // the engine's main one when there is no rig
  Node* pivot();
  Node* root();

  void switchOff();  // at the world's end: no shake, pull, ripple or blur is left for the next stay

 private:
  Ref<Camera> camera_;
  bool missed_ = false;
};

}  // namespace client
