// How a scene object comes into view and leaves it.
#include "actors/things/thing_player.h"
#include "core/global_var.h"
#include "engine/scenes/node.h"
#include "engine/stage/animator.h"
#include "paths/map_data.h"
#include "records/things/an_category.h"
#include "records/things/an_const.h"
#include "records/things/an_data.h"
#include "records/things/player_data.h"
#include "world/camera/camera_control.h"
#include "world/game_world.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

bool isMonsterOfAnotherScene(const ThingData& data) {
  const int mapId = the<MapData>().mapId;
  // A map id of 0 means that no map is known yet, and then no monster counts as foreign.
  if (data.kind != AnKind::MONSTER || mapId == 0 || data.sceneId == mapId) return false;
  const auto& own = the<PlayerData>().data;
  return !own || !own->isInQuickFunben;
}

bool belongsInView(const ThingPlayer& thing) {
  const ThingData& data = *thing.data();
  if (isMonsterOfAnotherScene(data)) return false;
  if (data.kind == AnKind::PLAYER) return true;
  const GameWorld* world = the<GlobalVar>().gameWorld.get();
  if (!world) return false;
  // Without a root the camera isn't asked, since a camera that follows nothing would match the
  // missing root.
  const CameraControl* camera = thing.avatar() ? CameraControl::Instance() : nullptr;
  if (camera && camera->GetFollowTarget() == thing.avatar()) return true;
  return world->isInView(thing.currentPoint().x, thing.currentPoint().y, data.sphereRadius);
}

}  // namespace

void ThingPlayer::UpdateInView() {
  if (!data_ || belongsInView(*this) == inView) return;
  inView = !inView;
  if (!inView) return removeFromStage();
  // A shielded object counts as in view but stays hidden, so the next test sees no change and
  // leaves it alone.
  if (IsShield()) return hideByCulling();
  onEnterView();
}

void ThingPlayer::removeFromStage() {
  if (!IsLoad(true)) return;
  // These are rebuilt by `LoadModel` when they come back; all others keep their model and are only
  // hidden.
  if (data_ && (data_->kind == AnKind::NPC || data_->category() == AnCategory::SCENE_EFFECT)) return dispose();
  hideByCulling();
}

void ThingPlayer::hideByCulling() {
  // Only an object that was showing is marked, so culling never reveals what a script has hidden.
  // A second call finds it inactive and keeps the mark.
  hiddenByCulling_ |= isActive();
  SetActive(false);
}

void ThingPlayer::onEnterView() {
  // Whoever the scripts have hidden before its first load stays hidden.
  if (std::exchange(hiddenByCulling_, false) || IsLoad(true)) SetActive(true);
  if (!IsLoad(true)) return LoadModel();
  if (!model() || !animator()) return;
  const auto* living = dynamic_cast<const AnData*>(data_.get());
  if (living && living->isLifeless()) {
    // Shows the body lying there instead of letting it die again.
    animator()->jumpToEnd("dead");
  } else {
    EnterViewActionState();
  }
}

void ThingPlayer::seeForItself() {
  if (isActive()) return;
  // With both values set like this, the next `UpdateInView` that finds it within view sees a
  // change and shows it.
  hiddenByCulling_ = true;
  inView = false;
}

void ThingPlayer::EnterViewActionState() {
  // Other actions aren't started again just because the object is seen.
  if (actionType == AnConst::Wait || actionType == AnConst::Walk) SetAction(actionType, 1, true);
}

void ThingPlayer::SetWatchingStatue() {
  hideRoot(RootHiddenBy::statue, the<ThingUtil>().isWatchStatue);
  SetAction(actionType, 1, true);
}

void ThingPlayer::hideRoot(RootHiddenBy reason, bool isHidden) {
  isHidden ? void(rootHiddenBy_.insert(reason)) : void(rootHiddenBy_.erase(reason));
  // With `exit` and `smoke` both given, taking back `smoke` leaves the root hidden.
  if (modelRoot_) modelRoot_->setActive(rootHiddenBy_.empty());
}

}  // namespace client
