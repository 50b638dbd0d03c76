#include "actors/living/present_attack.h"

#include <utility>

#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/scenes/node.h"
#include "records/things/an_data.h"

namespace client {

std::shared_ptr<AttackVO> PresentAttack::vo() const {
  const AnData* living = attacker_.anData();
  return living ? living->attacking : nullptr;
}

void PresentAttack::begin(std::shared_ptr<AttackVO> vo) {
  attacker_.anData()->attacking = std::move(vo);
  attacker_.nextAttackVO = nullptr;
  showBody(true);
}

void PresentAttack::end(End reason) {
  if (reason == End::unseen || reason == End::cancelled) isSpin = false;
  if (reason != End::clipEnded) attacker_.nextAttackVO = nullptr;
  if (!vo()) return;
  attacker_.anData()->attacking = nullptr;
  if (the<GlobalVar>().player.get() == &attacker_) AnimalPlayer::SetSkillIsAttackingSoon();
}

void PresentAttack::showBody(bool isShown) {
  if (isShown == isBodyShown_ || !attacker_.model()) return;
  isBodyShown_ = isShown;
  for (const Ref<Node>& part : attacker_.model()->childrenNow()) {
    if (part) part->setActive(isShown);
  }
}

}  // namespace client
