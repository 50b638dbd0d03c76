#include "world/click_marker.h"

#include "actors/model/model_effect.h"
#include "actors/model/utils.h"
#include "ui/data_utils.h"

namespace client {

void ClickMarker::build() {
  remove();
  effectPos_ = &DataUtils::getThingGo().addChild("effectPos");
  effectPos_->setAngles({0, 0, 180});
  effectPos_->setActive(false);
  fxObj_ = std::make_shared<ModelEffect>();
  fxObj_->resType = ResourceType::FX;
  fxObj_->UpdateEffect("sceneFX/dianjichutexiao", effectPos_.get());
}

void ClickMarker::remove() {
  if (const auto effect = std::exchange(fxObj_, nullptr)) effect->Unload();
  if (effectPos_) effectPos_->destroy();
}

void ClickMarker::show(bool isActive, glm::vec2 point) {
  if (!effectPos_) return;
  effectPos_->setActive(false);
  if (!isActive) return;
  effectPos_->setPosition(Utils::GetGround({point.x, 0, point.y}));
  effectPos_->setActive(true);
}

}  // namespace client
