#pragma once
#include <memory>

namespace client {

class AnimalPlayer;
class AttackVO;

// Shows the attacks that the server tells of.
struct FightPlay {
  // Each is for one kind of notice.
  static void playSkill(std::shared_ptr<AttackVO> vo);          // now, or after the attacker's present attack
  static void playOtherAttacked(std::shared_ptr<AttackVO> vo);  // only the hits
  static void playOtherSkill(std::shared_ptr<AttackVO> vo);     // a wing skill

  // Adds the actors, and what the skill's row says. False when the attack can't be played.
  static bool fillSkillData(AttackVO& vo);
  static void playAttacked(std::shared_ptr<AttackVO> vo);  // lets all targets that are still there react
  static void playOtherAttack(std::shared_ptr<AttackVO> vo);

  static void shakeEffect(const AttackVO& vo);
  static void fovEffect(const AttackVO& vo);
  static void fovEndCall(float tweenStep);
  static void timeScaleEffect(const AttackVO& vo);
};

}  // namespace client
