#pragma once
#include "actors/model/model_object.h"

namespace client {

// A decoration at a fixed place, loaded while it is in view. Despite its name no record, and not in the registry.
class SceneEffectData : public ModelObject {
 public:
  void updateInView();
  void standOnGround();  // unless its row gives a height

  std::string srcCid;
  glm::vec3 pos{0}, rotation{0}, scale{1};
  float radius = 3;
  bool inView = false;
  bool hasHeight = false;

 protected:
  void OnLoad(TemplateAsset& asset) override;

 private:
  void onEnterView();
};

}  // namespace client
