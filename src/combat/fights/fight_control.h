#pragma once
#include <limits>
#include <optional>
#include <span>

#include "actors/own/role_player.h"
#include "combat/skills/base_skill.h"

namespace client {

struct SkillRow;

// Turns the player's wish to fight or to collect into requests. The own player makes it (`make_shared`, then `create`)
// and holds it; all others find it in `GlobalVar::fight`. It does nothing once its player is gone.
//
//   useSkill ──▶ the player walks into reach ──▶ sendAttack, onAttackTimer ──▶ playerAttack ──▶ the server
class FightControl : public Shared {
 public:
  using Target = RolePlayer::Target;
  static constexpr int MAX_BASE_STEP = 4;

  explicit FightControl(RolePlayer& player);
  void create() { setBasicSkill(); }

  // ---- choosing a skill

  void setBasicSkill();
  void setCurrSkill(int id, int skillIdx);
  bool useSkill(int id, int skillIdx);  // false when it is refused
  bool useMulitSkill(const ThingPlayer& target);
  void cancelUseSkill();

  BaseSkill currSkill;   // the skill of the next attack
  BaseSkill mulitSkill;  // a skill with several targets that is chosen, and not cast yet

  // ---- attacking

  void sendAttack(Target target) { _target = std::move(target); }  // only aims: `onAttackTimer` attacks
  void cancelAttack();                                             // or collecting
  void onAttackTimer();  // attacks once if it can; does nothing while the last skill lasts
  void playerAttack(int step);

  int lastSkill() const { return _lastSkill; }
  int attackStep() const { return _attack_step; }
  void clearLastSkill() { _lastSkill = 0; }
  void attackRefused();  // by the server: releases the lock, steps the combo back and clears the last skill

  static bool canAttack(ThingPlayer* target);  // asks the scripts
  bool isInAttackRange(glm::vec2 point) const;
  float getDinstance(glm::vec2 point) const;  // its distance from the own player
  static std::span<const int> getAttackKinds();
  // Ids of 20 targets at most: the selected object, and objects of the kinds `incl` that are no farther than `dis`.
  static std::vector<int64_t> getAttacksByRange(glm::vec2 point, float dis, std::span<const int> incl);

  // ---- collecting, and other things that take a progress bar (fight_collecting.cpp)

  static bool canCollect(const ThingData* data);
  // The selected object, if it is a collectable with this id in the tables.
  static AnimalPlayer* getCollectThing(const std::string& cid);
  void sendProduce(const Target& target);         // an object, or a route to one
  void collect(ThingPlayer& thing, int seconds);  // from where the player is, for as long as the bar fills
  void endCollectAction();                        // also when the bar is closed before it is full
  void SendLoading(std::shared_ptr<AutoRouteVO> route);
  void sendPeople(ThingPlayer& thing);

 private:
  static constexpr double never = -std::numeric_limits<double>::infinity();

  bool chooseMulitSkill(const SkillRow& row, int skillIdx);
  void approachFor(const SkillRow& row);
  static ThingPlayer* objectIn(const Target& target);
  std::optional<glm::vec2> aimedPoint() const;
  bool isBusy();
  int countStep();
  void onCollected(bool isPresentBar);
  void endCollecting();

  Ref<RolePlayer> _player;
  Target _target;
  int _lastSkill = 0;  // the skill of the last request, unless that was refused
  int _attack_step = 1;
  double lastAttackTime = never, _lastBaseAttack = never;  // seconds of real time
  std::unique_ptr<Object> bar_;                            // of the present collecting
};

}  // namespace client
