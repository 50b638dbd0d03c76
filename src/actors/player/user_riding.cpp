// How a player gets on its mount and off it.
#include "actors/layers/mount.h"
#include "actors/model/utils.h"
#include "actors/player/user_player.h"
#include "engine/log.h"
#include "records/things/an_const.h"
#include "records/things/script_hooks.h"
#include "records/things/us_data.h"

namespace client {
namespace {

std::shared_ptr<MountsData> mountRecordOf(const UserPlayer& player) {
  return player.usData() ? player.usData()->mountsData : nullptr;
}

}  // namespace

bool UserPlayer::isRideOnMount() const { return mount && mount->IsLoad(true); }

float UserPlayer::speedFactor() const {
  const UsData* user = usData();
  return user && user->mountsData ? user->mountsData->speed : 1;
}

// ---- mounting

void UserPlayer::UpdateMount() {
  if (isDead || isJumping()) return;
  if (isRideOnMount()) JumpDownMount(false);
  const auto record = mountRecordOf(*this);
  if (!record || !model()) return;
  if (!mount) mount = std::make_shared<Mount>(Callback<void()>::to<&UserPlayer::LoadMountComplete>(this));
  const auto next = mount;
  next->isUIModel = isUIModel;
  next->setLocalScale(data()->scale);
  next->UpdateModel(record->modelPath(), avatar(), {}, record->defaultModelPath());
  next->SetActive(isActive());
}

void UserPlayer::LoadMountComplete() {
  if (!mount || !mount->model()) return;
  const auto record = mountRecordOf(*this);
  if (!record) return mount->Unload();
  if (!model()) return;
  const std::string saddlePath = Utils::GetHangPointPath("mount_path");
  Node* saddle = mount->model()->child(saddlePath);
  if (!saddle) {
    logError("The mount {} has no saddle \"{}\"", mount->modelName(), saddlePath);
    return JumpDownMount(false);
  }
  ResetShaderChangeHide(*mount->model());
  ride = mount.get();
  mount->rider = this;
  seatBody(*saddle, {0, 0, 90});
  UpdateMountEffect();
  RefreshMountState(record->srcCid());
  if (isStone) petrification_.showSoon();
}

void UserPlayer::UpdateMountEffect() {
  const auto record = mountRecordOf(*this);
  if (record && isRideOnMount()) mount->showLevel(record->lvl);
}

// ---- dismounting

void UserPlayer::JumpDownMount(bool isClearMountData) {
  const auto record = mountRecordOf(*this);
  if (record && isClearMountData) usData()->mountsData = nullptr;
  if (!isRideOnMount()) return;
  unloadMount();
  if (actionTypeIdx == fastRun && isMove()) actionType = AnConst::Walk;
  RefreshMountState(record ? std::optional(record->srcCid()) : std::nullopt);
}

void UserPlayer::unloadMount() {
  const auto last = mount;
  if (!last) return;
  ride = nullptr;
  if (last->rider == this) last->rider = nullptr;
  if (avatar() && isRideOnMount()) seatBody(*avatar(), {0, 0, 0});
  last->Unload();
  liftPlate();
  if (!model() && actionType <= AnConst::Walk && actionTypeIdx == riding) actionTypeIdx = plain;  // for the next body
}

void UserPlayer::setMount(std::shared_ptr<Mount> another) {
  if (another == mount) return;
  JumpDownMount(false);
  unloadMount();  // one that the scripts have asked for meanwhile
  mount = std::move(another);
}

// ---- after both

void UserPlayer::seatBody(Node& seat, glm::vec3 angles) {
  const Ref<Node> body = model();
  if (body) body->setParent(&seat);
  if (!body) return;  // switched on by that, it has called the scripts
  body->setAngles(angles);
  body->setPosition(glm::vec3(0));
}

void UserPlayer::RefreshMountState(const std::optional<std::string>& lastMountId) {
  if (!isUIModel) {
    if (model()) setDirection(direction());
    speed().updateSpeed();
  }
  liftPlate();
  if (!isDead) goOn(plain);
  UserModel::RefreshMountState(this, isRideOnMount(), lastMountId);
}

void UserPlayer::liftPlate() {
  titleHigh = isRideOnMount() ? mount->titleHigh : 0;
  if (widgetRoot) widgetRoot->setPosition({0, titleHigh, 0});
}

}  // namespace client
