#pragma once
#include <deque>
#include <glm/vec2.hpp>
#include <map>
#include <string>

#include "net/proto/proto_factory.h"
#include "tests/app/random_play/dice.h"
#include "what_holds.h"

namespace client {

// The scene server, with other players and monsters in the middle of their lives. They do what their own clients would
// let them do, and it tells of that truthfully, but a little late.
class TruthfulServer {
 public:
  static constexpr int plainSkill = 411100002, bite = 409000001;
  static constexpr int dive = 411100005;    // unseen for `diveTicks`, the attacker then rushes to its aim
  static constexpr int vanish = 411100006;  // unseen from the hit to the end of its clip
  static constexpr int spin = 411110002;    // for four seconds, in which the attacker may walk
  static constexpr int charge = 411310003;  // rushes to its aim in `chargeTicks`
  static constexpr int diveTicks = 20, chargeTicks = 15, clipTicks = 18;
  static constexpr int horse = 600, robe = 1, gown = 2;

  struct Actor {
    int64_t id = 0;
    bool isPlayer = false;
    bool isAlive = true, isStone = false, rides = false, collects = false, wearsRobe = false;
    int64_t petId = 0;

    glm::vec2 endBefore{0};       // of the walk before: a client that was loading has put it there at once
    glm::vec2 from{0}, to{0};     // its last walk …
    int leaves = 0, arrives = 0;  // … at these ticks …
    bool wasCut = false;          // … on which it was stopped halfway
    int speed = 100;
    int landsAt = 0;  // from a jump or a rush

    int skill = 0, attackedAt = 0, attackEnds = 0;
    int rushesAt = 0;  // to its aim
    glm::vec2 aim{0};
  };

  struct Notice {
    int arrivesAt;
    int id;
    std::string body;
  };

  TruthfulServer(Dice& dice, glm::vec2 center, int64_t firstId, int64_t ownId);

  void add(bool isPlayer);
  void letSomethingHappen();
  void passTick();
  void endCollecting();  // which would go on for ever

  const std::map<int64_t, Actor>& actors() const { return actors_; }
  // Where a client has to guess how far somebody has got, every good guess is true.
  static Truth truthOf(const Actor& actor, glm::vec2 guess);

  int now = 0;
  std::deque<Notice> onTheWay;
  std::string story;

 private:
  struct Deed;
  static const Deed deeds[];

  // ---- what happens to them
  void enter(Actor& actor);
  void leaveAndReturn(Actor& actor);
  void walk(Actor& actor);
  void turn(Actor& actor);
  void changeSpeed(Actor& actor);
  void jump(Actor& actor);
  void attack(Actor& actor);
  void cancelAttack(Actor& actor);
  void bePulled(Actor& actor);
  void bePushed(Actor& actor);
  void die(Actor& actor);
  void revive(Actor& actor);
  void rideOrDismount(Actor& actor);
  void changeClothes(Actor& actor);
  void turnToStoneOrBack(Actor& actor);
  void collectOrStop(Actor& actor);

  // ---- where they are
  glm::vec2 somewhere();  // in the middle of a cell near the center
  static glm::vec2 placeOf(const Actor& actor, int now);
  void put(Actor& actor, glm::vec2 point);
  void stopHalfway(Actor& actor);
  void rushToAim(Actor& actor);

  void setMount(Actor& actor, bool rides);
  void setStone(Actor& actor, bool isStone);
  void setCollecting(Actor& actor, bool collects);
  int64_t anybodyBut(const Actor& actor);

  template <ProtoStruct T>
  void say(const T& notice) {
    const int latest = onTheWay.empty() ? 0 : onTheWay.back().arrivesAt;
    onTheWay.push_back(
        {std::max(latest, now + dice_.upTo(lateness_)), T::protoClass.id(), ProtoFactory::serialize(notice)});
  }
  void note(const Actor& actor, const std::string& what);

  Dice& dice_;
  glm::vec2 center_;
  int64_t nextId_, ownId_;
  int lateness_;  // of a notice, in ticks
  std::map<int64_t, Actor> actors_;
};

}  // namespace client
