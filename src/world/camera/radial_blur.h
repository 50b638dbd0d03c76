#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/stage/graphics.h"

namespace client {

// One step of a blur. Times are ticks.
struct RadialsData {
  int delay = 0;
  int time = 0;
  float dist = 0.23f;  // 0 switches the blur off, and so does a strength of 0
  float strength = 2;
  int textScale = 2;  // the blur works on a picture that is smaller by this factor
};

// The blur that animations show on a camera, in the steps that the table "newGuard" has under "radials". Without an id
// it stands until it is hidden.
class RadialBlur : public Component, public ImageEffect {
 public:
  static RadialBlur* Show(const std::string& radialId, Node* defaultCameraParent);  // null when there is no camera
  static void Hide(const std::string& radialId, Node* defaultCameraParent);

  void SetRadialId(const std::string& radialId);
  void ClearData();

  void onStart() override;
  void onImage(RenderTexture& source, RenderTexture& destination) override;

 private:
  static Camera* getCamera(const std::string& radialId, Node* defaultCameraParent);
  void onNext();
  void onOpen();
  void onOver();

  std::shared_ptr<Material> material_;
  bool isInit_ = false;   // whether it has started, on a device with image effects
  bool isAsked_ = false;  // whether a blur is wanted: one with steps left, or one that stands
  std::vector<RadialsData> steps_;
  size_t currIndex_ = 0;
  RadialsData shown_;
};

}  // namespace client
