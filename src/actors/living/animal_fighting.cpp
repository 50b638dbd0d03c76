// How a living actor attacks, is hit, rushes and dies.
#include "actors/data/an_const.h"
#include "actors/living/animal_player.h"

namespace client {

bool AnimalPlayer::IsAttacking() const { return actionType == AnConst::Attack || actionID() > 10000; }

// LATER(AttackVO): all that follows
void AnimalPlayer::attack(std::shared_ptr<AttackVO>) {}
void AnimalPlayer::attacked(std::shared_ptr<AttackVO>) {}
void AnimalPlayer::PlayAttackEffect(const std::shared_ptr<AttackVO>&) {}
void AnimalPlayer::OnFinishPlayAttackEffect() {}
void AnimalPlayer::playFightSound(const AnData&) {}
void AnimalPlayer::doAttacked(std::shared_ptr<AttackVO>) {}
void AnimalPlayer::ShowAvatar(bool) {}
void AnimalPlayer::SetSkillIsAttacking() {}
bool AnimalPlayer::CanBeAttacked() { return !isDead; }
void AnimalPlayer::fightUpdate(const ProtoFightInfo&) {}
void AnimalPlayer::dead() {}
void AnimalPlayer::revive() {}
void AnimalPlayer::checkDead() {}
void AnimalPlayer::HaveDead() {}
void AnimalPlayer::Rush(glm::vec2, int) {}
void AnimalPlayer::PlayRushing(glm::vec2, int, float) {}
void AnimalPlayer::OnCompleteRushing() {}
void AnimalPlayer::OnAttack() {}
void AnimalPlayer::OnExitAnimation() {}
void AnimalPlayer::OnSpecialEventCall() {}

}  // namespace client
