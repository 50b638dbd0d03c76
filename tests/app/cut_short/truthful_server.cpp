/*
 * Plays a scene server for a test: at each call a random actor does something that its state
 * permits, its record changes, and a serialized notice of it joins a queue with some delay. No
 * notice arrives earlier than the one queued before it, so clients hear of things late but in
 * order. add() must come first; then letSomethingHappen() and passTick() are called as time goes
 * on, and passTick() also sets off the rushes that attacks have planned. truthOf() tells what a
 * client may show, with some leeway where a walk was cut.
 */
#include "truthful_server.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>
#include <vector>

#include "messages/core/combat.h"
#include "messages/core/league_war.h"
#include "messages/core/movement.h"
#include "messages/service04/scene_entry.h"
#include "records/fights/skill_const.h"

namespace client {
namespace {

using Actor = TruthfulServer::Actor;

constexpr int latest = 8;  // ticks that a notice may take
constexpr float fullLife = 100;

std::string text(glm::vec2 point) { return fmt::format("({:.3g}, {:.3g})", point.x, point.y); }

// The life after the change travels in tips1, 0 for a death and 100 for a revival, while value is
// 10 in both.
Proto80400202 lifeNotice(int64_t id, int life, int64_t attacker, int tip) {
  return {id, {.type = FightConst::HP, .value = 10, .attackor_id = attacker, .tips1 = life, .tips2 = tip}};
}

// ---- what an actor can do at a tick

// Shortly before the rush of a dive, which every client works out for itself, nobody could say what came first.
bool isSettled(const Actor& actor, int now) { return actor.rushesAt == 0 || now < actor.rushesAt - latest - 4; }

// A walk doesn't keep an actor from being free: it may set out elsewhere, and a player may jump or
// attack on the way. A dive begun at tick 100 rushes at 122, so its actor is free up to tick 109
// and then again at 130, when it has landed.
bool isFree(const Actor& actor, int now) {
  return actor.isAlive && !actor.isStone && now >= actor.landsAt && isSettled(actor, now);
}
// With `latest` at 8 a walk counts as over 13 ticks after `arrives`, so a client that heard of it
// 8 ticks late has finished it too.
bool hasArrived(const Actor& actor, int now) { return now > actor.arrives + latest + 4; }
bool stands(const Actor& actor, int now) { return isFree(actor, now) && hasArrived(actor, now); }
bool hasStruck(const Actor& actor, int now) { return now >= actor.attackEnds; }

bool canAttack(const Actor& actor, int now) {
  return hasStruck(actor, now) && (actor.isPlayer ? isFree(actor, now) : stands(actor, now));
}
// Who walks would go on from there, and a client that doesn't show the walk would not.
bool canBePushed(const Actor& actor, int now) {
  // Neither stone nor a jump in progress prevents a push, so this doesn't ask isFree().
  return actor.isAlive && isSettled(actor, now) && hasArrived(actor, now);
}

}  // namespace

// The weight is a share among what is possible at that moment. The methods behind `happen` don't
// check the condition again.
struct TruthfulServer::Deed {
  int weight;
  bool isOfPlayers;
  bool (*isPossible)(const Actor& actor, int now);
  void (TruthfulServer::*happen)(Actor& actor);
};

// Death and pulls don't ask isFree(), so they also befall who is stone or in the air.
const TruthfulServer::Deed TruthfulServer::deeds[] = {
    {12, false, isFree, &TruthfulServer::walk},
    {12, false, canAttack, &TruthfulServer::attack},
    {6, true, isFree, &TruthfulServer::jump},
    {6, false, [](auto& actor, int now) { return actor.isAlive && isSettled(actor, now); }, &TruthfulServer::bePulled},
    {4, false, canBePushed, &TruthfulServer::bePushed},
    {4, true, [](auto& actor, int now) { return !hasStruck(actor, now) && isFree(actor, now); },
     &TruthfulServer::cancelAttack},
    {4, false, [](auto& actor, int now) { return actor.isAlive && isSettled(actor, now); }, &TruthfulServer::die},
    {8, true, [](auto& actor, int now) { return !actor.isAlive && now >= actor.landsAt; }, &TruthfulServer::revive},
    {3, true, [](auto& actor, int now) { return isFree(actor, now) && hasStruck(actor, now); },
     &TruthfulServer::rideOrDismount},
    {3, true, [](auto&, int) { return true; }, &TruthfulServer::changeClothes},
    {3, true, [](auto& actor, int now) { return actor.isStone || stands(actor, now); },
     &TruthfulServer::turnToStoneOrBack},
    {3, true, stands, &TruthfulServer::collectOrStop},
    {2, false, isFree, &TruthfulServer::turn},
    {2, false, [](auto& actor, int now) { return hasArrived(actor, now); }, &TruthfulServer::changeSpeed},
    {2, false, [](auto& actor, int now) { return hasArrived(actor, now) && now >= actor.landsAt; },
     &TruthfulServer::leaveAndReturn},
};

// One limit of 0, 2 or 8 ticks is drawn for the whole run. It must not exceed `latest`, with which
// isSettled() and hasArrived() reckon. The dice are kept by reference and have to outlive the
// server.
TruthfulServer::TruthfulServer(Dice& dice, glm::vec2 center, int64_t firstId, int64_t ownId)
    : dice_(dice), center_(center), nextId_(firstId), ownId_(ownId), lateness_(dice.oneOf({0, 2, latest})) {}

// A line of the story bears the tick of the deed, not the one at which its notice arrives.
void TruthfulServer::note(const Actor& actor, const std::string& what) {
  story += fmt::format("{:5} {} {} {}\n", now, actor.isPlayer ? "player" : "monster", actor.id, what);
}

void TruthfulServer::letSomethingHappen() {
  // At least one actor must have been added, or there is no element to take here.
  Actor& actor = std::next(actors_.begin(), dice_.upTo(int(actors_.size()) - 1))->second;
  std::vector<const Deed*> possible;
  for (const Deed& deed : deeds) {
    if ((actor.isPlayer || !deed.isOfPlayers) && deed.isPossible(actor, now)) {
      // Each deed goes in as often as its weight says. A dead player that has landed and arrived
      // can revive (8), change clothes (3), change speed (2) or leave and return (2), so it
      // revives in 8 of 15 draws.
      possible.insert(possible.end(), size_t(deed.weight), &deed);
    }
  }
  // A monster killed within the first 12 ticks can do nothing until hasArrived() holds, and the
  // call then passes without a deed.
  if (!possible.empty()) (this->*dice_.anyOf(possible)->happen)(actor);
}

void TruthfulServer::passTick() {
  // Counting before comparing lets a rushesAt of 0 stand for no rush, as `now` is then at least 1.
  ++now;
  for (auto& [id, actor] : actors_) {
    if (actor.rushesAt == now) rushToAim(actor);
  }
}

void TruthfulServer::endCollecting() {
  for (auto& [id, actor] : actors_) setCollecting(actor, false);
}

// ---- where they are

glm::vec2 TruthfulServer::somewhere() {
  constexpr int cell = 2;
  // The points lie at multiples of 2 from the center, so two draws may agree and a walk may have
  // no length.
  return center_ + glm::vec2(dice_.upTo(2) - 1, dice_.upTo(2) - 1) * float(cell);
}

glm::vec2 TruthfulServer::placeOf(const Actor& actor, int now) {
  // This goes first because stopHalfway() sets `arrives` to 0, which would otherwise yield the
  // goal.
  if (actor.wasCut) return actor.from;
  if (now >= actor.arrives) return actor.to;
  // An actor that left at 100 and is due at 140 is a quarter of the way at tick 110.
  return glm::mix(actor.from, actor.to, float(now - actor.leaves) / float(actor.arrives - actor.leaves));
}

// A plausible guess is returned as the truth itself, so a comparison with it succeeds. For any
// other guess the answer is `to`.
Truth TruthfulServer::truthOf(const Actor& actor, glm::vec2 guess) {
  constexpr float farthestThrown = 7, detour = 3;
  const bool isCorpse = !actor.isAlive && !actor.isPlayer;
  // This limits the guess to an ellipse around the walk. From (0, 0) to (4, 0) the two distances
  // may add up to 7: (2, 1) gives about 4.5 and passes, (2, 3) gives about 7.2 and doesn't.
  auto isOnTheWayFrom = [&](glm::vec2 from) {
    return glm::distance(guess, from) + glm::distance(guess, actor.to) <= glm::distance(from, actor.to) + detour;
  };
  // The leeway of a monster's corpse needs no cut walk. A dead player is judged like a living one.
  const bool isGuessed = isCorpse ? glm::distance(guess, actor.to) <= farthestThrown
                                  : actor.wasCut && (isOnTheWayFrom(actor.from) || isOnTheWayFrom(actor.endBefore));
  return {isGuessed ? guess : actor.to, actor.isAlive};
}

// This drops a planned rush along with the walk, so who walks, jumps or is pulled before the rush
// doesn't make it. `landsAt` stays as it was, and callers set it if needed.
void TruthfulServer::put(Actor& actor, glm::vec2 point) {
  actor.from = actor.to = point;
  actor.arrives = 0;
  actor.wasCut = false;
  actor.rushesAt = 0;
}

void TruthfulServer::stopHalfway(Actor& actor) {
  actor.rushesAt = 0;
  if (actor.wasCut || hasArrived(actor, now)) return;
  // The place must be read before the next two lines, since placeOf() depends on what they change.
  // `to` stays the old goal, so that truthOf() can accept what lies between.
  actor.from = placeOf(actor, now);
  actor.arrives = 0;
  actor.wasCut = true;
}

void TruthfulServer::rushToAim(Actor& actor) {
  constexpr int rushTicks = 8;
  put(actor, actor.aim);
  // The record is at the aim at once, but the actor isn't free until it lands.
  actor.landsAt = now + rushTicks;
  say(Proto80400225{
      .mover_id = actor.id, .pixel_x = actor.aim.x, .pixel_y = actor.aim.y, .attack_id = actor.id, .dart_type = 1});
  note(actor, "rushes to " + text(actor.aim));
}

// ---- coming and going

void TruthfulServer::add(bool isPlayer) {
  Actor& actor = actors_[nextId_] = {.id = nextId_, .isPlayer = isPlayer, .isAlive = !isPlayer || !dice_.oneIn(8)};
  ++nextId_;
  // A pet takes the id after its master's: player 100 may have pet 101, and the next actor is then
  // 102.
  if (isPlayer && dice_.oneIn(2)) actor.petId = nextId_++;
  put(actor, somewhere());
  enter(actor);
}

// The notices tell of no walk, so the actor has to be put at `to` beforehand, as both callers do.
void TruthfulServer::enter(Actor& actor) {
  const auto [x, y] = std::pair(actor.to.x, actor.to.y);
  const double life = actor.isAlive ? fullLife : 0;
  if (actor.isPlayer) {
    say(Proto80400102{.role_id = actor.id,
                      .name = "Guest",
                      .pixel_x = x,
                      .pixel_y = y,
                      .blood = life,
                      .max_blood = fullLife,
                      .speed = actor.speed,
                      .clothes_id = actor.wearsRobe ? robe : gown,
                      .mount_sort = actor.rides ? horse : 0});
  } else {
    say(Proto80400111{
        .ai_id = actor.id, .speed = actor.speed, .ai_blood = life, .pixel_x = x, .pixel_y = y, .max_blood = fullLife});
  }
  if (actor.petId) {
    say(Proto80400103{.beast_id = actor.petId,
                      .master_id = actor.id,
                      .pixel_x = x,
                      .pixel_y = y,
                      .beast_speed = 100,
                      .beast_appearance_id = 1});
  }
  note(actor, fmt::format("comes {} at {}", actor.isAlive ? "alive" : "dead", text(actor.to)));
}

void TruthfulServer::leaveAndReturn(Actor& actor) {
  setCollecting(actor, false);
  stopHalfway(actor);
  // On its return clients are told this exact point, so the leeway of a cut walk ends here.
  put(actor, actor.to);
  // No notice is needed, as the actor enters anew and its entry doesn't mention stone. Mount and
  // clothes are part of a player's entry and are kept.
  actor.isStone = false;
  say(Proto80400104{actor.id});
  if (actor.petId) say(Proto80400104{actor.petId});
  note(actor, "leaves");
  enter(actor);
}

// ---- moving

void TruthfulServer::walk(Actor& actor) {
  setCollecting(actor, false);
  // A new walk can begin in the middle of the old one, so the place is read before put()
  // overwrites it.
  const glm::vec2 from = placeOf(actor, now), to = somewhere();
  Proto80400105 notice{.mover_id = actor.id};
  for (int steps = 1 + dice_.upTo(2), step = 1; step <= steps; ++step) {
    const glm::vec2 point = glm::mix(from, to, float(step) / float(steps));
    notice.step_list.push_back({.pixel_x = point.x, .pixel_y = point.y});
  }
  // A monster first goes on to where it was going, and who was stopped halfway may have a longer way in a client.
  const bool mayTakeLonger = !actor.isPlayer || actor.wasCut;
  const float detour = mayTakeLonger ? glm::distance(actor.from, actor.to) * 2 + 3 : 0;
  const float unitsATick = 3.5f * float(actor.speed) / 100 / 30;
  // The old goal is a second possible start, and the longer of the two ways counts below. It has
  // to be saved before put(), just as the detour has to be worked out before.
  actor.endBefore = actor.to;
  const float way = std::max(glm::distance(from, to), glm::distance(actor.endBefore, to));
  put(actor, to);
  actor.from = from;
  actor.leaves = now;
  // At speed 100 a tick covers about 0.117, so a way of 4 without a detour takes 34.3 ticks and
  // ends 35 after `leaves`.
  actor.arrives = now + int((way + detour) / unitsATick) + 1;
  say(notice);
  note(actor, "walks to " + text(to));
}

void TruthfulServer::turn(Actor& actor) { say(Proto80400385{actor.id, float(dice_.upTo(359))}); }

// The deed waits for hasArrived(), because walk() has worked out `arrives` from the speed at its
// start.
void TruthfulServer::changeSpeed(Actor& actor) {
  actor.speed = dice_.oneOf({60, 100, 200});
  say(Proto80400202{actor.id, {.type = FightConst::SPEED, .value = actor.speed}});
}

void TruthfulServer::jump(Actor& actor) {
  constexpr std::array ticksOfStep{30, 24, 36, 57};
  setCollecting(actor, false);
  const int step = dice_.upTo(3);
  put(actor, somewhere());
  // The record is at the landing point from the start, and `landsAt` alone tells that the actor is
  // in the air. Steps count from 0 here and from 1 in the notice: index 1 takes 24 ticks and is
  // sent as 2.
  actor.landsAt = now + ticksOfStep[size_t(step)];
  say(Proto80400210{.mover_id = actor.id, .location = {actor.to.x, actor.to.y}, .id = 1, .step = step + 1});
  note(actor, "jumps to " + text(actor.to));
}

void TruthfulServer::bePulled(Actor& actor) {
  setCollecting(actor, false);
  put(actor, somewhere());
  const int type = dice_.upTo(1);
  say(Proto80400225{.mover_id = actor.id,
                    .pixel_x = actor.to.x,
                    .pixel_y = actor.to.y,
                    .attack_id = actor.id,  // the own client plays those that its player has caused by itself
                    .dart_type = type});
  note(actor, fmt::format("is pulled to {}, type {}", text(actor.to), type));
}

void TruthfulServer::bePushed(Actor& actor) {
  put(actor, somewhere());
  say(Proto80400384{.targets = {{actor.id, actor.to.x, actor.to.y}}});
  note(actor, "is pushed to " + text(actor.to));
}

// ---- fighting

int64_t TruthfulServer::anybodyBut(const Actor& actor) {
  const auto& [id, other] = *std::next(actors_.begin(), dice_.upTo(int(actors_.size()) - 1));
  // Drawing the actor itself or a dead one gives the own player, so a lone actor always gets
  // ownId_.
  return id != actor.id && other.isAlive ? id : ownId_;
}

void TruthfulServer::attack(Actor& actor) {
  setCollecting(actor, false);
  setMount(actor, false);
  // This clears rushesAt, so it has to come before a new rush is planned below.
  stopHalfway(actor);
  actor.skill =
      actor.isPlayer ? dice_.oneOf({plainSkill, dive, dive, vanish, spin, charge}) : dice_.oneOf({bite, dive, vanish});
  actor.aim = somewhere();
  actor.attackedAt = now;
  actor.attackEnds = now + clipTicks;
  say(Proto80400201{.fighter_id = actor.id,
                    .skill_id = actor.skill,
                    .skill_pixel_x = actor.aim.x,
                    .skill_pixel_y = actor.aim.y,
                    .target_list = {{anybodyBut(actor)}},
                    .skill_step = 1});
  note(actor, fmt::format("attacks with {} at {}", actor.skill, text(actor.aim)));
  // The rush comes 22 ticks after the start, later than attackEnds at 18. isSettled() prevents a
  // new attack in between.
  if (actor.skill == dive) actor.rushesAt = now + diveTicks + 2;
  if (actor.skill == charge) {
    // placeOf() may answer with `to`, so it is asked before the aim replaces that.
    actor.from = placeOf(actor, now);
    actor.to = actor.aim;
    // Who is killed in the first ticks of a charge may thus lie anywhere between start and aim.
    // The rush clears the mark through put().
    actor.wasCut = true;  // unless it gets there
    actor.rushesAt = actor.landsAt = now + chargeTicks;
  }
}

void TruthfulServer::cancelAttack(Actor& actor) {
  const int byBuff = dice_.upTo(1);
  note(actor, fmt::format("has to end its attack, by a buff: {}", byBuff));
  say(Proto80400113{.mover_id = actor.id, .skill_id = actor.skill, .stop_by_buff = byBuff});
  // A rush still planned here belongs to a dive, since a charger isn't free before it lands. A
  // buff brings the rush forward to this tick; otherwise it is dropped.
  if (byBuff && actor.rushesAt != 0) rushToAim(actor);
  actor.rushesAt = 0;
  actor.attackEnds = now;
}

void TruthfulServer::die(Actor& actor) {
  // Clients hear that collecting, riding and stone have ended before they hear of the death.
  setCollecting(actor, false);
  setMount(actor, false);
  setStone(actor, false);
  stopHalfway(actor);
  actor.isAlive = false;
  const int64_t killer = anybodyBut(actor);
  // The killer may be the own player, who need not be among the actors, and at() throws for an
  // unknown id.
  const bool isByMonster = actors_.contains(killer) && !actors_.at(killer).isPlayer;
  const Proto80400220 hit{
      .fighter_id = killer, .skill_id = isByMonster ? bite : plainSkill, .target_list = {{actor.id}}};
  // The hit and the loss of life go out in either order, so a client has to cope with both.
  const bool isHitFirst = dice_.oneIn(2);
  if (isHitFirst) say(hit);
  say(lifeNotice(actor.id, 0, killer, 1));
  if (!isHitFirst) say(hit);
  note(actor, fmt::format("is killed by {}", killer));
}

void TruthfulServer::revive(Actor& actor) {
  constexpr int revived = 7;
  // The place isn't touched, so a guess that was good for the fallen player stays good.
  actor.isAlive = true;
  say(lifeNotice(actor.id, int(fullLife), 0, revived));
  note(actor, "revives");
}

// ---- what only players do

void TruthfulServer::rideOrDismount(Actor& actor) {
  setCollecting(actor, false);
  setMount(actor, !actor.rides);
}

void TruthfulServer::setMount(Actor& actor, bool rides) {
  constexpr int mountChanged = 1;
  // std::exchange stores the new value and yields the old one, so a notice goes out on a change
  // alone. That lets die() and attack() call this for anybody, mounted or not.
  if (std::exchange(actor.rides, rides) == rides) return;
  say(Proto80400208{.role_id = actor.id, .update_type = mountChanged, .mount_id = rides ? horse : 0});
  note(actor, rides ? "mounts" : "dismounts");
}

void TruthfulServer::changeClothes(Actor& actor) {
  constexpr int clothesChanged = 2;
  actor.wearsRobe = !actor.wearsRobe;
  say(Proto80400208{.role_id = actor.id, .update_type = clothesChanged, .clothes_id = actor.wearsRobe ? robe : gown});
  note(actor, "changes clothes");
}

void TruthfulServer::turnToStoneOrBack(Actor& actor) {
  setCollecting(actor, false);
  // Who turns to stone has arrived already, but may have a dive planned, which is dropped here.
  stopHalfway(actor);
  setStone(actor, !actor.isStone);
}

void TruthfulServer::setStone(Actor& actor, bool isStone) {
  constexpr int stoneChanged = 3;
  if (std::exchange(actor.isStone, isStone) == isStone) return;
  say(Proto80400208{.role_id = actor.id, .update_type = stoneChanged, .value = isStone});
  note(actor, isStone ? "turns to stone" : "is no stone any more");
}

void TruthfulServer::collectOrStop(Actor& actor) { setCollecting(actor, !actor.collects); }

void TruthfulServer::setCollecting(Actor& actor, bool collects) {
  if (std::exchange(actor.collects, collects) == collects) return;
  say(Proto80400320{actor.id, collects});
  note(actor, collects ? "collects" : "has collected");
}

}  // namespace client
