#include "actors/things/jump_effect.h"

#include "actors/model/utils.h"
#include "engine/scenes/node.h"
#include "records/things/thing_data.h"
#include "world/registry/thing_util.h"

namespace client {

void JumpEffect::LoadModel() {
  if (data() && !data()->srcCid().empty()) ThingPlayer::LoadModel();
}

void JumpEffect::OnLoad(TemplateAsset&) {
  InitModel(*model(), {});
  isLoading_ = false;
  if (!avatar()) return;
  avatar()->setPosition(Utils::GetGround({data()->px, 0, data()->py}, 0.1f));
  initBoxCollider();
}

void JumpEffect::initBoxCollider() { addBoxCollider(ThingUtil::getBodilyCenter(data()->srcCid()), {1, 2, 1}); }

}  // namespace client
