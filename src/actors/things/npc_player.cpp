#include "actors/things/npc_player.h"

#include "engine/scenes/node.h"
#include "records/things/an_data.h"

namespace client {

void NpcPlayer::OnLoad(TemplateAsset& asset) {
  AnimalPlayer::OnLoad(asset);
  const auto* npc = dynamic_cast<const NpcData*>(data().get());
  if (avatar()) avatar()->setActive(!npc || npc->isHide == 0);
}

void NpcPlayer::SetNpcActive(bool isHide) {
  if (auto* npc = dynamic_cast<NpcData*>(data().get())) npc->isHide = isHide;
  if (model() && avatar()) avatar()->setActive(!isHide);
}

}  // namespace client
