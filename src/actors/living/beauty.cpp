#include "actors/living/beauty.h"

#include "actors/own/player_connect.h"
#include "actors/plates/unmarked.h"
#include "actors/player/user_player.h"
#include "core/texts/lan_util.h"
#include "engine/scenes/node.h"
#include "records/things/thing_data.h"
#include "world/registry/thing_util.h"

namespace client {

void Beauty::standBy() {
  if (!owner || !data()) return;
  walkingPath.clear();
  setDirection(owner->direction());
  setTitlePoint(data()->px, data()->py, true);
  UpdateInView();
}

void Beauty::updateDisplayName(const std::string&) {
  if (!owner || !owner->data()) return;
  const ThingData& master = *owner->data();
  AnimalPlayer::updateDisplayName(unmarkedIn(master.nickname(), master.plainName()) + LanUtil::getValue(117056));
}

void Beauty::SetWatchingStatue() {
  AnimalPlayer::SetWatchingStatue();
  if (model()) model()->setActive(!the<ThingUtil>().isWatchStatue && isActive());
}

void Beauty::tearDown() {
  if (owner && owner->beauty == this) owner->beauty = nullptr;
  AnimalPlayer::tearDown();
}

// ---- the own role's

void MyBeauty::OnLoad(TemplateAsset& asset) {
  if (!isLoading()) return ThingPlayer::Unload();
  Beauty::OnLoad(asset);
  PlayerConnect::sBeautyModelComplete();
}

void MyBeauty::ShowNameAndShadow() {
  Beauty::ShowNameAndShadow();
  PlayerConnect::sBeautyModelComplete();
}

}  // namespace client
