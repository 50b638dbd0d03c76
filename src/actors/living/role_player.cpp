#include "actors/living/role_player.h"

#include "actors/data/role_data.h"
#include "actors/paths/map_node_type.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/texts/lan_util.h"
#include "engine/classes/class.h"
#include "resources/updates/update_resource_background.h"
#include "world/camera/camera_control.h"

namespace client {
namespace {

struct OwnPlayerState {
  std::shared_ptr<RolePlayer> instance;
  bool isExit = false;
};

}  // namespace

RolePlayer& RolePlayer::getInstance() {
  auto& instance = the<OwnPlayerState>().instance;
  if (!instance) {
    instance = make<RolePlayer>();
    the<GlobalVar>().player = instance.get();
    the<UpdateResourceBackground>().reloadPlayerModel = {instance.get(), [player = instance.get()] {
                                                           if (player->useDefaultModel) player->LoadModel();
                                                         }};
  }
  return *instance;
}

bool& RolePlayer::isExit() { return the<OwnPlayerState>().isExit; }

RoleData* RolePlayer::roleData() const { return dynamic_cast<RoleData*>(data().get()); }

void RolePlayer::tearDown() {
  UserPlayer::tearDown();
  auto& instance = the<OwnPlayerState>().instance;
  if (instance.get() == this) instance = nullptr;
}

void RolePlayer::OnLoad(TemplateAsset& asset) {
  UserPlayer::OnLoad(asset);
  CameraControl* camera = avatar() && !isUIModel ? CameraControl::Instance() : nullptr;
  if (camera) camera->SetFollowTarget(avatar());
}

Color RolePlayer::titleColor() const {
  return data()->gender == 1 ? Color::ofBytes(0, 216, 255) : Color::ofBytes(253, 118, 232);
}

void RolePlayer::mapValueChanged(int from, int to) {
  if (from != MapNodeType::SAFE_AREA && to != MapNodeType::SAFE_AREA) return;
  constexpr int entersSafeArea = 110227, leavesSafeArea = 110228;
  AppFacade::Instance().SendNotification(
      NotiConst::GAME_OperateAlert, LanUtil::getValue(to == MapNodeType::SAFE_AREA ? entersSafeArea : leavesSafeArea));
}

// LATER(RolePlayer): these two, and the rest of the class
void RolePlayer::moveToObject(Target, int) {}
void RolePlayer::clickThing(ThingPlayer&) {}

void describe(Class<RolePlayer> c) {
  c.base<UserPlayer>().classMethod<&RolePlayer::getInstance>("getInstance").property<&RolePlayer::roleData>("roleData");
}

}  // namespace client
