#include "actors/own/player_connect.h"

#include <algorithm>

#include "actors/own/player_proxy.h"
#include "actors/own/role_player.h"
#include "combat/fights/attack_lock.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "messages/core/combat.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "records/fights/attack_vo.h"
#include "records/things/player_data.h"

namespace client {
namespace {

void sendForPlayer(const auto& request) {
  const PlayerProxy* proxy = PlayerProxy::current();
  if (proxy && proxy->con) proxy->con->sendMsg(request);
}

}  // namespace

// ---- moving

void PlayerConnect::sPlayerMove(const std::vector<glm::vec2>& pointArr, float toward) {
  Proto10400109 request{.toward = toward, .arrive_tick = 100};
  for (glm::vec2 point : pointArr) request.step_list.push_back({point.x, point.y});
  sendForPlayer(request);
}

void PlayerConnect::sPlayerDirection(float dir) { sendForPlayer(Proto10400120{.angle = dir}); }

void PlayerConnect::sPlayerJump(int jumpId, int jumpStep, glm::vec2 endPos) {
  sendForPlayer(Proto10400112{.pixel_x = endPos.x,
                              .pixel_y = endPos.y,
                              .id = jumpId,
                              .step = jumpStep,
                              .scene_id = the<PlayerData>().sceneId()});
  if (RolePlayer* player = the<GlobalVar>().player.get()) player->PlayJump(jumpId, jumpStep, endPos, true);
}

void PlayerConnect::sPlayerBlockPoint(const Value& table) {
  const auto type = table["type"].to<int>();
  const auto x = table["pixel_x"].to<float>(), y = table["pixel_y"].to<float>();
  if (!type || !x || !y) return logError("Freeing the player needs the numbers type, pixel_x and pixel_y");
  sendForPlayer(Proto10400121{.type = *type, .coord = {*x, *y}});
}

// ---- fighting

void PlayerConnect::sPlayerAttack(const AttackVO& data) {
  the<AttackLock>().take();
  Proto10400201 request{.skill_id = data.skillId,
                        .skill_pixel_x = data.targetPoint.x,
                        .skill_pixel_y = data.targetPoint.y,
                        .skill_step = data.attack_step,
                        .target_id = the<GlobalVar>().selectedId,
                        .script_skill_index = data.skillIdx};
  for (auto target = data.targets.begin(); target != data.targets.end(); ++target) {
    if (std::find(data.targets.begin(), target, *target) == target) request.target_list.push_back({*target});
  }
  sendForPlayer(request);
}

void PlayerConnect::AskRushing(int64_t targetID, glm::vec2 pos) {
  const PlayerData& own = the<PlayerData>();
  const FightControl* fight = the<GlobalVar>().fight.get();
  sendForPlayer(Proto10400117{.target_id = targetID,
                              .pixel_x = pos.x,
                              .pixel_y = pos.y,
                              .skill_id = fight ? fight->currSkill.kid : 0,
                              .attack_id = own.data ? own.data->roleId : 0,
                              .dart_type = own.isRole(targetID) ? 1 : 0});
}

void PlayerConnect::sThingPosition(const Proto10400119& request) { sendForPlayer(request); }

void PlayerConnect::sUseMedicine(int type, int index) {
  constexpr int fromBag = 3;
  if (PlayerProxy* proxy = PlayerProxy::current()) proxy->useType = type;
  sendForPlayer(Proto10400005{.use_type = type, .item_index = type == fromBag && index != -1 ? index : 0});
}

void PlayerConnect::sPlayerRevive(const Value& table) {
  sendForPlayer(Proto10400203{.relive = table["reliveType"].to<int>().value_or(0),
                              .item_id = table["itemId"].to<int>().value_or(0)});
}

void PlayerConnect::sMainSkillList() { sendForPlayer(BaseCmd{10400706}); }
void PlayerConnect::sMainAllSkillList() { sendForPlayer(BaseCmd{10400703}); }
void PlayerConnect::sSkillIndex(int index) { sendForPlayer(Proto10400705{.scheme = index}); }

// ---- collecting, and the rest

void PlayerConnect::sCollectPrepare(int64_t id) { sendForPlayer(Proto10401403{.ai_id = id}); }
void PlayerConnect::sCollectAction() { sendForPlayer(BaseCmd{10400010}); }
void PlayerConnect::sCollectInterrupt() { sendForPlayer(BaseCmd{10400011}); }
void PlayerConnect::sPlayerCollect(int64_t id) { sendForPlayer(Proto10400003{.goods_id = id}); }
void PlayerConnect::pickUp(int64_t id) { sendForPlayer(Proto10400002{.drop_id = id}); }
void PlayerConnect::NoTipToday(int flag) { sendForPlayer(Proto10400006{.tips_flag = flag}); }
void PlayerConnect::sBeautyModelComplete() { sendForPlayer(BaseCmd{10403502}); }

}  // namespace client
