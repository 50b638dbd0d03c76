#pragma once
#include "actors/living/hit_flash.h"
#include "actors/living/motion.h"
#include "actors/living/present_attack.h"
#include "actors/living/speed.h"
#include "actors/living/who_ends_what.h"
#include "actors/things/thing_player.h"

namespace client {

class AnData;
class AttackVO;
class UserPlayer;
struct ProtoFightInfo;
struct ProtoIDCoord;
struct SkillMove;

// A scene object that walks, fights and dies. Monsters are of this class itself.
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
  virtual bool isLed() const;  // it is in view wherever its `owner` is
  bool IsShield() override;
  void shieldMonsterName(bool isVisible);
  virtual void changeFightState(bool /*isForce*/) {}

  Ref<UserPlayer> owner;  // the player whom it follows
  Value extTable;         // kept for the scripts

  // ---- walking (animal_walking.cpp)
  //
  //   … ──▶ nextPoint ──▶ nextPointAry[0] ──▶ walkingPath[0] ──▶ …
  //   the present leg     the look-ahead      the rest

  // While the actor walks, `paths` comes after its look-ahead. To replace that too, call `changePath` first.
  virtual void walking(const Path& paths);
  virtual void stopMove();     // ends the walk at once, and stands
  virtual void stopWalking();  // drops the path; the walk ends at the next tick unless new points come
  void changePath();           // the same, without what subclasses add
  void frameScript() override;
  void setTitlePoint(float px, float py, bool isStopMove) override;
  virtual void follow(const Path& path);  // a path from the server, in place of the present one
  // Moves the body alone: its walk goes on, and the record changes only while there is no root yet.
  void setPosition(glm::vec2 point);
  void WalkOrStand();

  bool isMove() const { return isMove_; }
  bool hasNext() const { return !nextPointAry.empty() || !walkingPath.empty(); }
  glm::vec2 nextPoint() const { return nextPoint_; }
  glm::vec2 walkEnding() const { return walkingPath.empty() ? currentPoint() : walkingPath.back(); }

  Speed& speed() { return speed_; }
  void updateSpeed(double value);                  // a change during a jump counts from the landing on
  virtual float speedFactor() const { return 1; }  // the factor of its mount
  bool isJumping() const { return motion_.isJumping; }
  void setJumping(bool isJumping);

  Path nextPointAry, walkingPath;
  glm::vec2 targetTilePoint{0};  // the end of the present leg; in a walk's first leg still the place before

  // ---- actions and attacks (animal_fighting.cpp)
  //
  //   attack ──▶ the clip's OnAttack ──▶ doAttacked ──▶ after a delay or a flight: each target's `attacked`
  //          ──▶ the clip's OnExitAnimation ──▶ the queued attack, or standing

  void SetAction(int actionType, int actionTypeIdx = plain, bool force = false, float speed = 1) override;
  virtual void attack(std::shared_ptr<AttackVO> vo);  // `vo` is never null, here and below
  virtual void attacked(std::shared_ptr<AttackVO> vo);
  virtual void PlayAttackEffect(const std::shared_ptr<AttackVO>& vo);
  virtual void OnFinishPlayAttackEffect();
  virtual void playFightSound(const AnData& anData);
  void AttackPlayerShowTitle(const AttackVO& vo);
  void doAttacked(std::shared_ptr<AttackVO> vo);
  void strike(const std::shared_ptr<AttackVO>& vo);  // `doAttacked`, and the camera shakes
  static void SetSkillIsAttacking();                 // tells the scripts that the own player's skill is over …
  static void SetSkillIsAttackingSoon();             // … in 6 ticks
  virtual bool CanBeAttacked();
  bool IsAttacking() const;
  bool mayTakeOver(Beginning what) const;  // whether `what` may take the place of its present action
  std::shared_ptr<AttackVO> attacking() const { return attack_.vo(); }

  // Called by the events of its animation clips.
  virtual void OnAttack();
  virtual void OnIntoAnimation() {}
  virtual void OnExitAnimation();
  virtual void OnSpecialEventCall();
  virtual void endUnseenAction();  // to be called when the body is hidden or gone: no clip will end its action then

  std::shared_ptr<AttackVO> nextAttackVO;  // the attack that waits for the present action's end

  // ---- what the server says of its life, and its death (animal_life.cpp)

  virtual void fightUpdate(const ProtoFightInfo& info);
  void lastFight(int64_t defender_id);  // to be called when it has dealt a killing blow
  virtual void dead();
  virtual void revive();
  void checkDead();
  void HaveDead();  // lays down an actor that was dead before it came into view

  bool isDead = false;

  // ---- motions: rushes and knock-backs (animal_rushing.cpp), and a player's jumps
  //
  // An actor has one motion at a time, and whatever places it anew ends that. Except in a jump, it counts as being at
  // the target at once, and its root follows.

  virtual void endMotion();       // ends the motion and its action, at the target
  void overtake(Beginning what);  // makes way for it, also by cancelling the rush at the present cast effect's end
  virtual void pull(glm::vec2 target, int action);                   // the server has moved the actor
  virtual void Rush(glm::vec2 target, int action);                   // plays the rush, and tells the server
  virtual void PlayRushing(glm::vec2 pos, int action, float delay);  // `delay`: the seconds that it takes
  virtual void OnCompleteRushing();
  void CheckSkillForwardMove();  // moves the actor and its targets as the present attack says
  static constexpr int noAction = -1;

 protected:
  void tearDown() override;
  void takeHooks() override;
  void forgetScripts() override;
  virtual void ShowNameAndShadow();  // all that is seen of a hidden actor without a model

  void makeWayFor(Beginning what);               // ends the walk and the motion that `what` ends
  void goOn(Stance stance, bool force = false);  // something has ended: shows what still goes on, or stands
  virtual bool walksOnDuring(const AttackVO&) const { return isPlainMonster(); }

  bool isPlainMonster() const;  // and of no subclass
  bool isFighting() const;
  Stance stanceOnFoot() const { return isFighting() ? fightStance : plain; }

  void beginWalk();  // from standing, along `walkingPath`
  virtual void startMove();
  virtual void onMove();                            // one step
  virtual void walkStart(glm::vec2) {}              // the first leg begins, toward this point
  virtual void walkGridStart(glm::vec2 nextPoint);  // each further leg begins
  virtual void walkEnd();
  virtual void mapValueChanged(int /*from*/, int /*to*/) {}  // a leg leads to a cell with another walk flag

  bool isMove_ = false;
  glm::vec2 nextPoint_ = noPoint;
  Motion motion_;
  PresentAttack attack_{*this};
  Callback<void(AnimalPlayer*)> onDestroyFun_;

 private:
  void showOrHide();  // as it was last told
  void initShadow();
  bool hasArrived() const;
  void nextPathPoint(bool isStart);
  bool takeNextPoint();

  void playAttackAction(const AttackVO& vo);
  bool plays(const AttackVO& vo) const;
  void walkOrStand(Stance stance, bool force = false);
  void updateHp(const ProtoFightInfo& info);
  void PlayDeadEffect();
  void PlayDeadSmoke();
  void endDeadAnimation();
  glm::vec2 beatPosition();
  void leaveFor(glm::vec2 point);
  ProtoIDCoord moveBySkill(const SkillMove& move, float direction);

  std::shared_ptr<AttackVO> lastAttackedVo_;
  HitFlash hitFlash_;

  Ref<Sprite> shadow_;
  bool tellingOfUnload_ = false;

  Speed speed_{*this};
  int mapValue_ = 0;
};

void describe(Class<AnimalPlayer> c);

}  // namespace client
