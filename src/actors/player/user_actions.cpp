// Which variant of standing and walking a player shows.
#include "actors/layers/mount.h"
#include "actors/layers/wing.h"
#include "actors/own/move_util.h"
#include "actors/player/user_player.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/objects/services.h"
#include "records/things/an_const.h"
#include "records/things/script_hooks.h"
#include "records/things/us_data.h"
#include "world/hud/joystick.h"

namespace client {

bool UserPlayer::isFast() const {
  return anData() && float(anData()->spd) > floatIn(the<ConfigManager>().table("common")["speedLimit"]);
}

void UserPlayer::SetAction(int actionType, int actionTypeIdx, bool force, float speed) {
  if (actionType <= AnConst::Walk) actionTypeIdx = passActionOn(actionType, actionTypeIdx);
  if (isFast()) {
    const bool hasSpeedLines = isOwn() && usData();
    if (actionType == AnConst::Walk && actionTypeIdx == plain) {
      actionTypeIdx = fastRun;
      if (hasSpeedLines && !isRideOnMount()) PlayEffect(usData()->runFxPath());
    } else if (hasSpeedLines) {
      HideEffect(usData()->runFxPath());
    }
  }
  const bool wouldSit = ride && actionType <= AnConst::Walk;
  if (UserModel::SetAction(this, actionType, actionTypeIdx)) {
    // An attack that has just begun goes on, too: only its action is not shown.
    return ThingPlayer::SetAction(this->actionType, this->actionTypeIdx, true, speed);
  }
  if (wouldSit && !ride) actionTypeIdx = stanceOnFoot();  // the scripts have made it dismount
  AnimalPlayer::SetAction(actionType, actionTypeIdx, force, speed);
}

// Mount, wing and cloak stand and walk with it. Gives the variant for the body.
int UserPlayer::passActionOn(int actionType, int actionTypeIdx) {
  const bool isCarried = mount && mount->IsLoad(false);
  if (isCarried) mount->SetAction(actionType);
  if (wing) wing->SetAction(actionType);
  if (piFeng) piFeng->ModelWidget::SetAction(actionType, isRideOnMount() ? riding : plain);
  return isCarried ? riding : isFighting() ? fightStance : actionTypeIdx;
}

void UserPlayer::changeFightState(bool isForce) {
  if (actionType == AnConst::Walk) {
    SetAction(AnConst::Walk, stanceOnFoot(), isForce);
  } else if (actionType == AnConst::Wait) {
    SetAction(AnConst::Wait, !isFighting() && isRideOnMount() ? riding : stanceOnFoot(), isForce);
  }
  UserModel::RefreshFightState(this, isFighting());
}

void UserPlayer::startMove() {
  isMove_ = true;
  UpdateSpoor(false);
  if (actionType != AnConst::Walk && mayTakeOver(Beginning::walk)) SetAction(AnConst::Walk, plain, true);
}

void UserPlayer::onMove() {
  AnimalPlayer::onMove();
  NotifyFollowersMove();
}

void UserPlayer::stopMove() {
  isMove_ = false;
  stopWalking();
  if (!model()) {
    if (actionType == AnConst::Walk) actionType = AnConst::Wait;  // for the next body
    return;
  }
  UpdateSpoor(false);
  const bool isSteered = data() && data()->kind != AnKind::USER && Joystick::isLocation() && MoveUtil::canSteer();
  if (isSteered) return;  // the stick's next walk follows
  if (!isDead) goOn(plain, true);
}

void UserPlayer::SetStone(bool isStone) {
  this->isStone = isStone;
  petrification_.showSoon();
  if (!isDead) SetAction(AnConst::Wait, plain, true);
}

}  // namespace client
