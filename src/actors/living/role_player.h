#pragma once
#include <variant>

#include "actors/living/follower.h"
#include "actors/player/user_player.h"

namespace client {

class AutoRouteVO;
class BaseVo;
class RoleData;

// The own player. It takes orders to move, and reports its walks to the server.
class RolePlayer : public UserPlayer, public IFollower {
 public:
  // What it does at the target of an order.
  enum MoveType {
    NONE,
    FIGHT,
    FIGHTING,
    PRODUCE,
    FOLLOW,
    VIEW,
    SCENE,
    NPC_TALK,
    HOOK,
    JUPM,  // a tap on a scene effect
    ACTIVITY_THING,
    RUSH,
    PRODUCE_HOOK,
    READ_BAR = 14,
    QUICK_FUBEN,
    FLOW_FUBEN,
  };
  using Target =
      std::variant<std::monostate, Ref<ThingPlayer>, glm::vec2, std::shared_ptr<AutoRouteVO>, std::shared_ptr<BaseVo>>;

  // Made at first use, and anew after its `dispose`. Who must not make one asks `GlobalVar::player`.
  static RolePlayer& getInstance();
  static bool& isExit();  // exits are armed
  RoleData* roleData() const;

  void moveToObject(Target target, int action);
  void clickThing(ThingPlayer& target);

  bool IsShield() override { return false; }
  bool CanBeAttacked() override { return false; }

  int moveType = NONE;
  int64_t shadowId = 0;  // of its shadow copy

 protected:
  void tearDown() override;
  void OnLoad(TemplateAsset& asset) override;
  void initBoxCollider() override {}
  Color titleColor() const override;
  void mapValueChanged(int from, int to) override;
};

void describe(Class<RolePlayer> c);

}  // namespace client
