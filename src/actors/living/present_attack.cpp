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
  attacker_.nextAttackVO = nullptr;
  const auto cut = std::exchange(attacker_.anData()->attacking, std::move(vo));
  const bool isCut = !std::exchange(hasStruck_, false) && cut;
  showBody();
  if (isCut) attacker_.strike(cut);
}

void PresentAttack::end(End reason) {
  if (reason == End::unseen || reason == End::cancelled) isSpin = false;
  const auto ended = vo();
  if (ended) attacker_.anData()->attacking = nullptr;
  const bool isOwn = the<GlobalVar>().player.get() == &attacker_;
  if (ended && isOwn && reason != End::clipEnded) AnimalPlayer::SetSkillIsAttackingSoon();
  if (ended && !hasStruck_ && reason == End::replaced) attacker_.strike(ended);
  showBody();
}

void PresentAttack::dropQueued(End reason) {
  const auto dropped = std::exchange(attacker_.nextAttackVO, nullptr);
  if (dropped && reason == End::replaced) attacker_.strike(dropped);
}

void PresentAttack::hideBody() {
  if (!attacker_.model()) return;
  for (const Ref<Node>& part : attacker_.model()->childrenNow()) {
    if (!part || !part->active()) continue;
    hiddenParts_.push_back(part);
    part->setActive(false);
  }
}

void PresentAttack::showBody() {
  for (const Ref<Node>& part : std::exchange(hiddenParts_, {})) {
    if (part && !attacker_.isHiddenEffect(*part)) part->setActive(true);
  }
}

}  // namespace client
