// How the own player walks, and tells the server.
#include "actors/own/move_util.h"
#include "actors/own/player_connect.h"
#include "actors/own/role_player.h"
#include "combat/auto_battle/hook_control.h"
#include "core/global_var.h"
#include "core/hub/alert_line.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "engine/scenes/node.h"
#include "paths/map_node_type.h"
#include "paths/math_util.h"
#include "records/role/auto_route_vo.h"
#include "records/things/player_data.h"
#include "records/things/role_data.h"
#include "records/things/script_hooks.h"
#include "world/game_world.h"
#include "world/hud/joystick.h"

namespace client {

// The mark of a tap shows where the present order leads.
static void hideMark() {
  if (GameWorld* world = the<GlobalVar>().gameWorld.get()) world->ActiveArrow(false, 0, 0);
}

// ---- starting and stopping

bool RolePlayer::CanMove() const {
  const bool isShown = model() && avatar() && avatar()->active();
  const bool isStunned = roleData() && roleData()->vertigo;
  return isShown && !isHeldByAttack() && !isStunned && !isJumping();
}

void RolePlayer::moveTo(glm::vec2 end) {
  GameWorld* world = the<GlobalVar>().gameWorld.get();
  if (world && !isDead && !gone()) world->moveTo(end);
}

void RolePlayer::walking(const Path& paths) {
  if (paths.empty()) return endWalk(false);
  if (isHeldByAttack() || !data() || isDead || isJumping()) return;
  makeWayFor(Beginning::walk);
  walkingPath = paths;
  sharesPath_ = true;
  reports_.pathChanged();
  if (!isMove_) beginWalk();
}

void RolePlayer::follow(const Path& path) {
  ++order_;
  movingTarget_ = {};
  hideMark();
  endMotion();
  if (isHeldByAttack()) WalkOrStand();
  UserPlayer::follow(path);
}

void RolePlayer::startMove() {
  AppFacade::Instance().SendNotification(NotiConst::MAIN_CloseCollect);
  UserPlayer::startMove();
  PlayerModel::OnStartMove();
}

void RolePlayer::stopMove() {
  UserPlayer::stopMove();
  if (!Joystick::isLocation()) PlayerModel::OnStopMove();
}

void RolePlayer::stopWalking() {
  if (isPoint(nextPoint_)) the<HookControl>().drops.interrupt();
  UserPlayer::stopWalking();
  targetPointAttackDis = noPoint;
  hideMark();
}

RolePlayer::Path& RolePlayer::sharedPath() {
  auto& global = the<GlobalVar>();
  if (global.player && global.player->sharesPath_) return global.player->walkingPath;
  return global.allPlayerWalkingPath;
}

Value RolePlayer::sharedPathForScripts() {
  auto& global = the<GlobalVar>();
  const bool isSet = global.allPlayerWalkingPath.isSet() || (global.player && global.player->sharesPath_);
  return isSet ? Live<Path>::of([] { return &sharedPath(); }) : Value();
}

void RolePlayer::setSharedPath(Path path) {
  auto& global = the<GlobalVar>();
  global.allPlayerWalkingPath = std::move(path);
  if (global.player) global.player->sharesPath_ = false;
}

// ---- on the way

void RolePlayer::onMove() {
  if (!isMove_ || isJumping()) return;
  UserPlayer::onMove();
  checkExits();
  checkJump();
  const bool hasTarget = !std::holds_alternative<std::monostate>(movingTarget_);
  if (hasTarget && isPoint(targetPointAttackDis) && distanceTo(targetPointAttackDis) <= getAttackDis(moveType)) {
    handleAttackDisRangeEnd();
  }
}

void RolePlayer::handleAttackDisRangeEnd() {
  const int64_t order = order_;
  if (hasNext()) moveToServer({_currentPoint});
  if (!isStill(order)) return;
  changePath();
  endWalk(true);
}

// A walk that has lost its path ends where that happened.
void RolePlayer::walkEnd() { endWalk(isPoint(nextPoint_)); }

void RolePlayer::endWalk(bool arrives) {
  const int64_t order = order_;
  UserPlayer::walkEnd();
  checkExits();  // the steps of a first or a last leg may not have seen where it leads
  if (isStill(order)) endOrder(arrives);
  AppFacade::Instance().SendNotification(NotiConst::MAIN_ChangeWarmTip, WarmTip::stops);
}

// A route hears of the walk's end wherever that is.
void RolePlayer::endOrder(bool arrives) {
  if (std::holds_alternative<std::monostate>(movingTarget_)) return;
  const auto* held = std::get_if<std::shared_ptr<AutoRouteVO>>(&movingTarget_);
  const auto route = held ? *held : nullptr;
  if (arrives && (!route || distanceTo(route->absolute) <= getAttackDis(moveType))) onReachTarget();
  if (route && !gone()) route->onReachCall();
}

void RolePlayer::mapValueChanged(int from, int to) {
  if (from != MapNodeType::SAFE_AREA && to != MapNodeType::SAFE_AREA) return;
  constexpr int entersSafeArea = 110227, leavesSafeArea = 110228;
  showAlertLine(to == MapNodeType::SAFE_AREA ? entersSafeArea : leavesSafeArea);
}

// ---- reports

void RolePlayer::walkStart(glm::vec2) {
  isTileBehind_ = true;
  moveToServer(reports_.firstLeg(*this).points);
}

void RolePlayer::walkGridStart(glm::vec2 nextPoint) {
  const WalkReports::Report report = reports_.nextLeg(*this, the<PlayerData>().shadowId > 0);
  if (!report.isClosing) {
    UserPlayer::walkGridStart(nextPoint);
    isTileBehind_ = false;
  }
  moveToServer(report.points);
}

// A fight begins short of where the server expects the player.
void RolePlayer::reportStop() {
  if (hasNext() && reports_.isNewStop(_currentPoint)) moveToServer({_currentPoint});
}

void RolePlayer::moveToServer(const Path& points) {
  if (points.empty() || !MoveUtil::canMove()) return;
  auto& global = the<GlobalVar>();
  global.canPetMove = global.canBeautyMove = true;
  global.playerWalkingPath = points;
  PlayerConnect::sPlayerMove(points, direction());
}

// ---- turning

// Pushed against a wall, the player slides along it but looks where the stick points.
void RolePlayer::setDirection(float direction) {
  if (Joystick::isLocation() && the<GlobalVar>().isMoveBorder) {
    direction = MathUtil::getDirectionByPoint({Joystick::position().x, -Joystick::position().y});
  }
  UserPlayer::setDirection(direction);
}

void RolePlayer::ChangeDirection(glm::vec2 endPoint) {
  if (endPoint != _currentPoint) ChangeDirection(MathUtil::getDirectionByPoint(_currentPoint, endPoint));
}

void RolePlayer::ChangeDirection(float newDirection) {
  if (newDirection == direction() || !std::isfinite(newDirection)) return;
  setDirection(newDirection);
  PlayerConnect::sPlayerDirection(direction());
}

}  // namespace client
