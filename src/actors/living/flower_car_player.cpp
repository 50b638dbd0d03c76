#include "actors/living/flower_car_player.h"

#include "engine/scenes/node.h"
#include "engine/ui/texts/label.h"
#include "records/role/marry_util.h"
#include "records/things/an_const.h"

namespace client {

void FlowerCarPlayer::initBody() {
  const auto& marriage = the<MarryUtil>();
  const Value wedding = marriage.othersData.isNone() ? marriage.selfData : marriage.othersData;
  if (wedding.isNone()) return;
  AnimalPlayer::initBody();
  const char* husband = wedding["partner_career_1"].to<int>() == 3 ? "Monster/xianlv2" : "Monster/xianlv3";
  seat(*husbandObj_, husband, "root/root_rennwu/mount_Point001", {0, 0.1f, 0.05f});
  seat(*wifeObj_, "Monster/xianlv1", "root/root_rennwu/mount_Point002", {0, 0.05f, 0.05f});
}

// Puts a rider on a seat; a rider who sits there already gets off instead.
void FlowerCarPlayer::seat(ModelWidget& rider, const char* modelPath, const char* seatPath, glm::vec3 position) {
  Node* place = model() ? model()->child(seatPath) : nullptr;
  if (!place) return;
  if (rider.model()) return rider.Unload();
  rider.isUIModel = true;
  rider.setLocalPosition(position);
  rider.setLocalEulerAngles({90, 0, 0});
  rider.UpdateModel(modelPath, place);
  rider.SetAction(AnConst::Wait, riding);
}

void FlowerCarPlayer::initTitle() {
  AnimalPlayer::initTitle();
  if (GetTitle()) GetTitle()->node().setPosition({0, 3.5f, -0.17f});
}

void FlowerCarPlayer::onEnterView() {
  AnimalPlayer::onEnterView();
  husbandObj_->SetAction(AnConst::Wait, riding);
  wifeObj_->SetAction(AnConst::Wait, riding);
}

void FlowerCarPlayer::Unload() {
  husbandObj_->Unload();
  wifeObj_->Unload();
  AnimalPlayer::Unload();
}

}  // namespace client
