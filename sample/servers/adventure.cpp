/*
 * Plays the server's side of the game for one player. Requests come in through take and time
 * passes through passRound; both gather their frames in said_ and hand them over, leaving it
 * empty. The player's position is way_, the last accepted walk, and everything that needs reach is
 * judged against it. A change of scene clears monsters, drops and courier, and the client's
 * request to fill the scene brings new monsters. An attack wounds them, and they strike back or
 * leave a drop to pick up.
 */
#include "sample/servers/adventure.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "combat/skills/skill_util.h"
#include "messages/core/combat.h"
#include "messages/core/dungeon.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "messages/service04/combat.h"
#include "messages/service04/dungeon_scripts.h"
#include "messages/service04/scene_entry.h"
#include "messages/service14/mounts.h"
#include "net/proto/proto_factory.h"
#include "sample/servers/game_server.h"

namespace client {
namespace {

// A cell is 2 world units wide, so its diagonal is about 2.83, just below this. It is also the
// tolerance in every check of reach.
constexpr float longestLeg = 3;  // across a cell
constexpr float courierY = 7;
constexpr int horse = 600000001;
constexpr int lifeChanged = 1, plainNumber = 1, anItem = 1;  // kinds of fight update, floating text and drop

// Finds the nearest point of the leg by projection, held between its two ends. For the leg (0, 0)
// to (4, 0), the point (1, 2) gives along = 4 / 16 = 0.25 and a distance of 2; (6, 0) gives 1.5,
// held to 1, and also 2. A leg without length would divide by zero, so it counts as its start.
float distanceToLeg(glm::vec2 point, glm::vec2 from, glm::vec2 to) {
  const glm::vec2 leg = to - from;
  const float along = from == to ? 0 : std::clamp(glm::dot(point - from, leg) / glm::dot(leg, leg), 0.0f, 1.0f);
  return glm::distance(point, from + leg * along);
}

// Serves both sides of a fight: the value is the damage dealt, tips1 the life that is left.
Proto80400202 lifeNotice(int64_t victim, int life, int64_t attacker, int skill, int damage) {
  return {victim,
          {.type = lifeChanged,
           .value = damage,
           .attackor_id = attacker,
           .skill_id = skill,
           .tips1 = life,
           .tips2 = plainNumber}};
}

}  // namespace

// way_ must never be empty, since its front is read without a check. Every change keeps at least
// one point.
Adventure::Adventure(const GameRules& rules) : rules_(rules), way_{scene().entrance} {}

std::string Adventure::take(int32_t request, const std::string& body) {
  // The type of the message follows from the parameter of the method, so a case names only the
  // method.
  auto decoded = [&]<class Request>(void (Adventure::*answer)(const Request&)) {
    (this->*answer)(ProtoFactory::deserialize<Request>(body));
  };
  // clang-format off
  switch (request) {
    // A request without a case here gets an empty answer.
    case 10400002: decoded(&Adventure::pickUp); break;
    case 10400108: fillScene(); break;
    case 10400109: decoded(&Adventure::walk); break;
    case 10400110: decoded(&Adventure::takeExit); break;
    case 10400201: decoded(&Adventure::attack); break;
    case 10400703: listSkills(); break;
    case 10400901: decoded(&Adventure::enterDungeon); break;
    case 10400902: leaveDungeon(); break;
    case 11400405: decoded(&Adventure::ride); break;
  }
  // clang-format on
  return std::exchange(said_, {});
}

std::string Adventure::passRound() {
  if (courierX_) rideOn();
  for (auto& [id, monster] : monsters_) {
    // Only the dead are counted, and exactly at 2 the client is told to remove the monster, so it
    // hears this once. The entry itself stays: it still counts as cleared, and keeps fillScene
    // from bringing the monsters back.
    if (monster.life == 0 && ++monster.roundsDead == 2) say(Proto80400104{id});
  }
  return std::exchange(said_, {});
}

template <class Message>
void Adventure::say(const Message& message, int errorCode) {
  // Frames are joined in the order of the calls, which is the order in which the client reads
  // them.
  said_ += GameServer::frame(Message::protoClass.id(), errorCode, ProtoFactory::serialize(message));
}

void Adventure::reply(int32_t id, int errorCode) { said_ += GameServer::frame(id, errorCode); }

// ---- scenes

void Adventure::moveTo(int sceneId, glm::vec2 point) {
  sceneId_ = sceneId;
  way_ = {point};
  // nextId_ is not set back, so ids from the old scene do not come up again in the new one.
  monsters_.clear();
  drops_.clear();
  courierX_.reset();
  say(Proto50400110{.scene_id = sceneId, .pixel_x = point.x, .pixel_y = point.y});
}

void Adventure::takeExit(const Proto10400110& request) {
  const auto exit = std::ranges::find(scene().exits, request.scene_id, &GameRules::Place::id);
  if (exit == scene().exits.end()) return reply(50400110, notThere);
  // With the tolerance in isWithin, this allows up to 6 units from the way.
  if (!isWithin(longestLeg, exit->point)) return reply(50400110, outOfReach);

  // A player who arrives right on the portal that leads back goes on with its route.
  const GameRules::Scene& next = rules_.scenes.at(exit->id);
  // Must be looked up before moveTo, which overwrites sceneId_. Going from scene 1 to 2 puts the
  // player on the exit of 2 that leads to 1, or at its entrance if there is none.
  const auto back = std::ranges::find(next.exits, sceneId_, &GameRules::Place::id);
  moveTo(exit->id, back != next.exits.end() ? back->point : next.entrance);
}

void Adventure::enterDungeon(const Proto10400901& request) {
  const auto dungeon = rules_.scenes.find(request.script_sort);
  // Refused from inside a dungeon as well, so beforeDungeon_ always names a place outside.
  if (scene().isDungeon || dungeon == rules_.scenes.end() || !dungeon->second.isDungeon) {
    return reply(50400901, notThere);
  }
  // Kept before moveTo replaces both values.
  beforeDungeon_ = {sceneId_, way_.front()};
  moveTo(dungeon->first, dungeon->second.entrance);
}

void Adventure::leaveDungeon() {
  scene().isDungeon ? moveTo(beforeDungeon_.id, beforeDungeon_.point) : reply(50400902, notThere);
}

// The client has loaded it.
void Adventure::fillScene() {
  // A repeated request changes nothing while this scene's monsters are known, dead ones included.
  if (!monsters_.empty()) return;
  for (auto [sort, point] : scene().monsters) {
    const int life = rules_.monsters.at(sort).life;
    // Monsters and drops draw from the same counter, so their ids never meet.
    monsters_[++nextId_] = {sort, point, life};
    say(Proto80400111{.ai_id = nextId_,
                      .ai_sort = sort,
                      .speed = 100,
                      .ai_blood = double(life),
                      .scene_id = sceneId_,
                      .pixel_x = point.x,
                      .pixel_y = point.y,
                      .max_blood = double(life)});
  }
  if (sceneId_ == firstScene) showCourier();
}

void Adventure::showCourier() {
  // Setting it also starts the rides in passRound; moveTo ends them.
  courierX_ = 2;
  say(Proto80400102{.role_id = courierId,
                    .name = "Courier",
                    .career = 1,
                    .pixel_x = *courierX_,
                    .pixel_y = courierY,
                    .speed = 100,
                    .weapon_id = 101110001,
                    .mount_sort = horse,
                    .wing_id = 1});
  say(Proto80400103{.beast_id = courierId + 1,
                    .master_id = courierId,
                    .beast_name = "Ember",
                    .ability = 150,
                    .beast_speed = 100,
                    .beast_appearance_id = 1});
}

// Past the entrance, and back the next time.
void Adventure::rideOn() {
  Proto80400105 ride{.mover_id = courierId};
  // From 2 the six steps lead to 8; from there, as 8 is not below 5, they lead back to 2.
  const float step = *courierX_ < 5 ? 1 : -1;
  for (int i = 0; i < 6; ++i) ride.step_list.push_back({.pixel_x = *courierX_ += step, .pixel_y = courierY});
  say(ride);
}

// ---- walking and riding

// The steps must begin near the last ones, and lead over free ground. The answer says where the player is.
void Adventure::walk(const Proto10400109& request) {
  std::vector<glm::vec2> steps;
  for (const ProtoCoord& step : request.step_list) steps.emplace_back(step.pixel_x, step.pixel_y);
  auto isBlocked = [&](glm::vec2 from, glm::vec2 to) { return !scene().isFree(from, to); };
  // The check for an empty list comes first, since the others read the front. Then the first step
  // must be free and near the last way, and no two steps in a row may have a blocked leg between
  // them. A single step has no leg to check.
  const bool isFine = !steps.empty() && scene().isFree(steps.front()) && isWithin(longestLeg, steps.front()) &&
                      std::ranges::adjacent_find(steps, isBlocked) == steps.end();
  if (isFine) {
    way_ = std::move(steps);
  } else {
    // A refused walk leaves the player at the start of the last good one, and the answer sends the
    // client there.
    way_.resize(1);
  }
  say(Proto50400109{sceneId_, way_.front().x, way_.front().y}, isFine ? 0 : badStep);
}

// How far the player has got is not tracked, so any point along the way counts as its place. The
// first leg runs from the front to itself, which makes a way of one point work too. A reach of 0
// still allows 3 units.
bool Adventure::isWithin(float reach, glm::vec2 point) const {
  glm::vec2 from = way_.front();
  for (glm::vec2 to : way_) {
    if (distanceToLeg(point, std::exchange(from, to), to) <= reach + longestLeg) return true;
  }
  return false;
}

void Adventure::ride(const Proto11400405& request) { setMount(request.mount_type != 0 ? horse : 0); }

void Adventure::setMount(int mount) {
  constexpr int mountChanged = 1;
  // Says nothing if the mount stays the same, so attack can call this every time.
  if (std::exchange(mount_, mount) == mount) return;
  say(Proto80400208{.role_id = roleId, .update_type = mountChanged, .mount_id = mount});
}

// ---- fighting

void Adventure::listSkills() {
  Proto50400703 list;
  list.scheme_1.push_back(0);  // the client knows the base attack of each career
  for (const auto& [id, skill] : rules_.skills) {
    // Base attacks are left out, as the 0 above stands for them.
    if (!SkillUtil::isBase(id)) list.scheme_1.push_back(id);
  }
  say(list);
}

// The client proposes the targets. Those that are dead by now, or outside the skill's area, are left out.
void Adventure::attack(const Proto10400201& request) {
  const auto skill = rules_.skills.find(request.skill_id);
  const glm::vec2 aim{request.skill_pixel_x, request.skill_pixel_y};
  if (skill == rules_.skills.end()) return reply(50400201, notThere);
  // Judged by where the skill is aimed, not by where the targets are.
  if (!isWithin(skill->second.distance, aim)) return reply(50400201, outOfReach);

  Proto80400201 cast{.fighter_id = roleId,
                     .skill_id = request.skill_id,
                     .skill_pixel_x = aim.x,
                     .skill_pixel_y = aim.y,
                     .skill_step = request.skill_step};
  // Goes through the monsters instead of the proposals, so one that is named twice is hit once and
  // unknown ids drop out.
  for (auto& [id, monster] : monsters_) {
    const bool isProposed = std::ranges::count(request.target_list, id, &ProtoSkillTarget::target_id) > 0;
    // A skill with a radius of 0 still hits within 1 unit of its aim.
    const bool isInArea = glm::distance(monster.point, aim) <= std::max(skill->second.radius, 1.0f);
    if (isProposed && isInArea && monster.life > 0) cast.target_list.push_back({id});
  }
  setMount(0);
  // The cast is said before the wounds, so their notices follow it. It is said even if no target
  // is left.
  say(cast);
  for (const ProtoSkillTarget& target : cast.target_list) wound(target.target_id, request.skill_id);
}

void Adventure::wound(int64_t id, int skill) {
  Monster& monster = monsters_.at(id);
  const int damage = rules_.skills.at(skill).damage;
  // Life stops at 0, though the notice gives the full damage: 30 less 50 leaves 0 and reports 50.
  monster.life = std::max(monster.life - damage, 0);
  say(lifeNotice(id, monster.life, roleId, skill, damage));
  // A survivor strikes back at once and leaves no drop.
  if (monster.life > 0) return strikeBack(id);

  const Drop& drop = drops_[++nextId_] = {rules_.monsters.at(monster.sort).drop, monster.point};
  say(Proto80400112{.drop_id = nextId_,
                    .goods_type = anItem,
                    .item_id = drop.item,
                    .pixel_x = drop.point.x,
                    .pixel_y = drop.point.y,
                    .viewer_set = {roleId},
                    .amount = 1});
  // Dead monsters stay in the map, so this holds once the last one falls.
  const bool isCleared = std::ranges::all_of(monsters_, [](auto& each) { return each.second.life == 0; });
  // With 50 life or more the player gets three stars, with 49 one.
  if (isCleared && scene().isDungeon) say(Proto80400906{.flag = 1, .star_level = life_ >= 50 ? 3 : 1});
}

// Nobody dies in the sample.
void Adventure::strikeBack(int64_t id) {
  const GameRules::Monster& sort = rules_.monsters.at(monsters_.at(id).sort);
  // Stops at 1, while the notice below still gives the full damage.
  life_ = std::max(life_ - sort.damage, 1);
  say(Proto80400201{.fighter_id = id, .skill_id = sort.skill, .target_list = {{roleId}}, .skill_step = 1});
  say(lifeNotice(roleId, life_, id, sort.skill, sort.damage));
}

void Adventure::pickUp(const Proto10400002& request) {
  // The id is filled in first, so a refusal also says which drop it is about.
  Proto50400002 result{.drop_id = request.drop_id};
  const auto found = drops_.find(request.drop_id);
  if (found == drops_.end()) return say(result, notThere);
  // Copied, because the entry is erased before both values are used.
  const auto [item, point] = found->second;
  if (!isWithin(0, point)) return say(result, outOfReach);

  // Erased only after both checks: a refused drop stays on the ground, and a second request for a
  // taken one finds nothing.
  drops_.erase(found);
  result.drop_info = {
      .drop_id = request.drop_id, .goods_type = anItem, .item = {.id = item, .amount = 1}, .coord = {point.x, point.y}};
  say(result);
  // After the answer the drop leaves the ground, then the item is announced.
  say(Proto80400104{request.drop_id});
  say(Proto80400232{.item_list = {result.drop_info.item}});
}

}  // namespace client
