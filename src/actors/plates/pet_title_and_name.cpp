#include "actors/plates/pet_title_and_name.h"

#include <array>

#include "actors/living/pet.h"
#include "actors/plates/unmarked.h"
#include "actors/player/user_player.h"
#include "core/tables/cells.h"
#include "engine/scenes/node.h"
#include "engine/ui/texts/label.h"
#include "records/role/fu_ben_util.h"
#include "records/role/mount_evolution_config.h"
#include "records/things/us_data.h"

namespace client {
namespace {

constexpr std::array aptitudeColors{"[ffffff]", "[07ff01]", "[00deff]", "[cc00ff]", "[ffb400]", "[ff0000]"};

// Of the first `count` thresholds; -1 when it has reached none.
int lastThresholdReached(const Json& thresholds, int count, int value) {
  int index = count - 1;
  while (index >= 0 && intIn(entryIn(thresholds, index)) > value) --index;
  return index;
}

}  // namespace

void PetTitleAndName::onStart() {
  nameLabel_ = &ThingPlayer::addNameLabel(node());
  setData();
}

void PetTitleAndName::setTitleAndName(Pet& pet) {
  currentPet_ = &pet;
  setData();
}

void PetTitleAndName::setData() {
  const auto* pet = currentPet_ ? dynamic_cast<const PetData*>(currentPet_->data().get()) : nullptr;
  if (!pet || !nameLabel_) return;
  const Json aptitudes = MountEvolutionConfig::getGrowUpConfig()["aptitude"];
  const int tier = lastThresholdReached(aptitudes, int(aptitudes.items().size()), pet->ability);
  if (tier < 0) return;

  std::string name = pet->nickname();
  const UsData* owner = currentPet_->owner ? currentPet_->owner->usData() : nullptr;
  if (the<FuBenUtil>().isCrossServer && owner && owner->kind != AnKind::PLAYER) name = owner->worldName + "\n" + name;
  nameLabel_->setText(aptitudeColors[std::min<size_t>(tier, aptitudeColors.size() - 1)] + unmarked(name) + "[-]");
}

int PetTitleAndName::isHaveTitle(int lvl) {
  return lastThresholdReached(MountEvolutionConfig::getGrowUpConfig()["title"], 4, lvl);
}

}  // namespace client
