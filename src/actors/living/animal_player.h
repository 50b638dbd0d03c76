#pragma once
#include "actors/living/hit_flash.h"
#include "actors/living/speed.h"
#include "actors/things/thing_player.h"

namespace engine {
class Tween;
}

namespace client {

class AnData;
class AttackVO;
class UserPlayer;
struct ProtoFightInfo;
struct ProtoIDCoord;
struct SkillMove;

// A scene object that walks, fights and dies. A monster is a plain one.
class AnimalPlayer : public ThingPlayer {
 public:
  using ThingPlayer::ThingPlayer;
  using Path = std::vector<glm::vec2>;
  enum Stance { plain = 1, riding, fastRun, fightStance };  // the variants of standing and walking
  static constexpr glm::vec2 noPoint{-1, -1};
  static bool isPoint(glm::vec2 point) { return point.x != -1; }

  // ---- its record and its body

  AnData* anData() const;  // null for a record of another class
  void setData(std::shared_ptr<ThingData> data) override;
  void initBody() override;
  void Unload() override;
  void SetActive(bool isActive) override;
  void UpdateInView() override;
  bool IsShield() override;
  void shieldMonsterName(bool isVisible);
  virtual void changeFightState(bool /*isForce*/) {}

  Ref<UserPlayer> owner;  // whose follower it is
  Value extTable;         // the scripts' own

  // ---- walking (animal_walking.cpp)
  //
  //   … ──▶ nextPoint ──▶ nextPointAry[0] ──▶ walkingPath[0] ──▶ …
  //   the present leg     the look-ahead      the rest

  // While it walks, the points follow its look-ahead: `changePath` first to replace that too.
  virtual void walking(const Path& paths);
  virtual void stopMove();     // and stands
  virtual void stopWalking();  // drops the path; the walk ends at the next tick unless new points come
  void changePath();           // the same, without what subclasses add
  void frameScript() override;
  void setTitlePoint(float px, float py, bool isStopMove) override;
  virtual void follow(const Path& path);  // the server's word: in place of the path that it walks
  void setPosition(glm::vec2 point);      // of the body alone: its walk and its record stay
  void WalkOrStand();

  bool isMove() const { return isMove_; }
  bool hasNext() const { return !nextPointAry.empty() || !walkingPath.empty(); }
  glm::vec2 nextPoint() const { return nextPoint_; }
  glm::vec2 walkEnding() const { return walkingPath.empty() ? currentPoint() : walkingPath.back(); }

  Speed& speed() { return speed_; }
  void updateSpeed(double value);                  // in a jump: when it lands
  virtual float speedFactor() const { return 1; }  // of its mount
  bool isJumping() const { return isJumping_; }
  void setJumping(bool isJumping);

  Path nextPointAry, walkingPath;
  glm::vec2 targetTilePoint{0};  // the end of the last leg but the first, or where it was last put or stopped

  // ---- actions and attacks (animal_fighting.cpp)
  //
  //   attack ──▶ the clip's OnAttack ──▶ doAttacked ──▶ after a delay or a flight: each target's `attacked`
  //          ──▶ the clip's OnExitAnimation ──▶ the queued attack, or standing

  void SetAction(int actionType, int actionTypeIdx = plain, bool force = false, float speed = 1) override;
  virtual void attack(std::shared_ptr<AttackVO> vo);  // never null, like all below
  virtual void attacked(std::shared_ptr<AttackVO> vo);
  virtual void PlayAttackEffect(const std::shared_ptr<AttackVO>& vo);
  virtual void OnFinishPlayAttackEffect();
  virtual void playFightSound(const AnData& anData);
  void AttackPlayerShowTitle(const AttackVO& vo);
  void doAttacked(std::shared_ptr<AttackVO> vo);
  void ShowAvatar(bool isShow);           // the parts of its model
  static void SetSkillIsAttacking();      // tells the scripts that the own player's skill is over …
  static void SetSkillIsAttackingSoon();  // … in 6 ticks
  virtual bool CanBeAttacked();
  bool IsAttacking() const;
  std::shared_ptr<AttackVO> attacking() const;  // of its record: the one that is being played, or null

  // Events of its animations.
  virtual void OnAttack();
  virtual void OnIntoAnimation() {}
  virtual void OnExitAnimation();
  virtual void OnSpecialEventCall();
  void endUnseenAction();  // its body is hidden or gone: no clip will end what it does

  std::shared_ptr<AttackVO> nextAttackVO;  // waits for the present action's end

  // ---- what the server says of its life, and its death (animal_life.cpp)

  virtual void fightUpdate(const ProtoFightInfo& info);
  void lastFight(int64_t defender_id);  // it has dealt a killing blow
  virtual void dead();
  virtual void revive();
  void checkDead();
  void HaveDead();  // it was dead before it came into view

  bool isDead = false;

  // ---- motions: rushes and knock-backs (animal_rushing.cpp), and a player's jumps
  //
  // It has one at a time, and the newest word on its place ends that. But for a jump it counts as being there at once,
  // and its root follows.

  virtual void endMotion();                                          // with its action, where it leads to
  void overtake();                                                   // the same, and its cast effect moves it no more
  virtual void pull(glm::vec2 target, int action);                   // the server has moved it
  virtual void Rush(glm::vec2 target, int action);                   // and tells the server
  virtual void PlayRushing(glm::vec2 pos, int action, float delay);  // `delay`: the seconds that it takes
  virtual void OnCompleteRushing();
  void CheckSkillForwardMove();  // moves it and its targets as the present attack says
  static constexpr int noAction = -1;

 protected:
  void tearDown() override;
  void takeHooks() override;
  void forgetScripts() override;
  virtual void ShowNameAndShadow();  // all that a hidden actor without a model has

  void endAttack();  // with the queued one
  bool isFighting() const;
  Stance stanceOnFoot() const { return isFighting() ? fightStance : plain; }

  void beginWalk();  // from standing, along `walkingPath`
  virtual void startMove();
  virtual void onMove();                            // one step
  virtual void walkStart(glm::vec2) {}              // the first leg begins, toward this point
  virtual void walkGridStart(glm::vec2 nextPoint);  // each further one
  virtual void walkEnd();
  virtual void mapValueChanged(int /*from*/, int /*to*/) {}  // a leg leads to a cell with another walk flag

  bool isMove_ = false;
  glm::vec2 nextPoint_ = noPoint;
  Ref<Tween> motion_;  // of its root
  Callback<void(AnimalPlayer*)> onDestroyFun_;

 private:
  void initShadow();
  bool hasArrived() const;
  void nextPathPoint(bool isStart);
  bool takeNextPoint();

  void playAttackAction(const AttackVO& vo);
  bool plays(const AttackVO& vo) const;
  void standAfterAction();
  void updateHp(const ProtoFightInfo& info);
  void PlayDeadEffect();
  void PlayDeadSmoke();
  void endDeadAnimation();
  void undoDeath();
  glm::vec2 beatPosition();
  Tween& slideTo(glm::vec2 point, float seconds);
  ProtoIDCoord moveBySkill(const SkillMove& move, float direction);

  std::shared_ptr<AttackVO> lastAttackedVo_;
  HitFlash hitFlash_;
  bool isShow_ = true;
  bool goneUpInSmoke_ = false;

  Ref<Sprite> shadow_;
  bool tellingOfUnload_ = false;

  Speed speed_{*this};
  int mapValue_ = 0;
  bool isJumping_ = false;
  std::optional<double> speedAfterJump_;
};

void describe(Class<AnimalPlayer> c);

}  // namespace client
