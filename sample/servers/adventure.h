#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "sample/servers/game_rules.h"

namespace client {

struct Proto10400002;
struct Proto10400109;
struct Proto10400110;
struct Proto10400201;
struct Proto10400901;
struct Proto11400405;

// One player in the world, as the game server sees it. Everybody has the scenes to themselves, but for a courier who
// rides to and fro in the first.
class Adventure {
 public:
  static constexpr int64_t roleId = 1, courierId = 900;
  static constexpr int firstScene = 1001;
  enum Refusal { badStep = -1101, outOfReach = -1201, notThere = -1202 };

  explicit Adventure(const GameRules& rules);

  // Both give the frames for the player.
  std::string take(int32_t request, const std::string& body);  // throws for a body that doesn't decode
  std::string passRound();

 private:
  struct Monster {
    int sort;
    glm::vec2 point;
    int life;
    int roundsDead = 0;
  };
  struct Drop {
    int item;
    glm::vec2 point;
  };

  void moveTo(int sceneId, glm::vec2 point);
  void takeExit(const Proto10400110& request);
  void enterDungeon(const Proto10400901& request);
  void leaveDungeon();
  void fillScene();
  void showCourier();
  void rideOn();

  void walk(const Proto10400109& request);
  bool isWithin(float reach, glm::vec2 point) const;
  void ride(const Proto11400405& request);
  void setMount(int mount);

  void listSkills();
  void attack(const Proto10400201& request);
  void wound(int64_t id, int skill);
  void strikeBack(int64_t id);
  void pickUp(const Proto10400002& request);

  const GameRules::Scene& scene() const { return rules_.scenes.at(sceneId_); }
  template <class Message>
  void say(const Message& message, int errorCode = 0);
  void reply(int32_t id, int errorCode);

  const GameRules& rules_;
  std::string said_;

  int sceneId_ = firstScene;
  std::vector<glm::vec2> way_;  // the steps last told: the player is on them, or at most one leg before them
  GameRules::Place beforeDungeon_{};
  int life_ = 100;
  int mount_ = 0;

  std::map<int64_t, Monster> monsters_;
  std::map<int64_t, Drop> drops_;
  int64_t nextId_ = 1000;  // the client numbers exits and effects below
  std::optional<float> courierX_;
};

}  // namespace client
