#include "world/hud/attacked_alert.h"

#include "actors/own/role_player.h"
#include "actors/plates/unmarked.h"
#include "core/global_var.h"
#include "records/things/player_data.h"
#include "ui/ui_create.h"
#include "world/registry/thing_util.h"

namespace client {

AttackedAlert* AttackedAlert::instance() { return the<Ref<AttackedAlert>>().get(); }

void AttackedAlert::onStart() {
  the<Ref<AttackedAlert>>() = this;
  node().setPosition({0, -160, 0});
  head_ = &UICreate::createUISprite(node(), "ui_common_headicon_1", 0, 0,
                                    UICreate::ClickHandler::to<&AttackedAlert::go>(this));
  head_->setDepth(5);
  UICreate::createUISprite(head_->node(), "headbg", 0, 0);
  head_->setDepth(4);
  UICreate::createUISprite(node(), "kill_sign", 10, -12).setDepth(6);
  lblName_ = &UICreate::createLabel(node(), "", 0, 46, 190, 30, 20);
  lblName_->setPivot(Pivot::center);
  callLater(Callback<void()>::to<&AttackedAlert::check>(this), 1, 2);
  if (data_) setData(*data_);
}

void AttackedAlert::setData(const Proto80400383& notice) {
  data_ = notice;
  if (!head_ || !lblName_ || notice.attack_id == 0) return;
  head_->setSpriteName("ui_common_headicon_" + std::to_string(notice.attack_career));
  lblName_->setText(unmarked(notice.attack_name));
  sceneId_ = the<PlayerData>().sceneId();
}

void AttackedAlert::go(Node*) {
  auto& global = the<GlobalVar>();
  const Ref<ThingPlayer> attacker = data_ ? the<ThingUtil>().getThingById(data_->attack_id) : nullptr;
  if (!attacker) return;
  global.setBasicSkill();
  if (global.player) global.player->moveToObject(attacker, RolePlayer::FIGHT);
}

void AttackedAlert::check() {
  if (!data_ || data_->attack_id == 0 || the<PlayerData>().sceneId() != sceneId_) node().destroy();
}

}  // namespace client
