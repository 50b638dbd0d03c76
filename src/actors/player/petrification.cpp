#include "actors/player/petrification.h"

#include "actors/layers/mount.h"
#include "actors/layers/wing.h"
#include "actors/player/user_player.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/node.h"
#include "engine/space/renderer.h"
#include "engine/stage/animator.h"
#include "records/things/an_const.h"
#include "resources/resource_manager.h"

namespace client {

void Petrification::showSoon() {
  if (player_.gone()) return;
  FrameTimerManager::seconds().restart(1, 10, Tick::to<&Petrification::DelayModel>(this));
}

void Petrification::DelayModel() {
  const bool hasFallen = player_.isStone && player_.isDead;  // before it was seen as stone: it revives without that
  if (player_.animator() && player_.isStone && !hasFallen && player_.actionType != AnConst::Wait) return;
  FrameTimerManager::seconds().remove(Tick::to<&Petrification::DelayModel>(this));
  if (!player_.animator() || hasFallen) return;
  ControlAnimator(!player_.isStone);
  player_.isStone ? turnGrey() : restoreShaders();
}

void Petrification::ControlAnimator(bool isEnable) const {
  if (!player_.animator()) return;
  const ModelWidget* parts[] = {&player_, player_.mount.get(), player_.wing.get()};
  for (const ModelWidget* part : parts) {
    auto* animator = part && part->model() ? part->model()->get<Animator>() : nullptr;
    if (animator) animator->setEnabled(isEnable);
  }
}

void Petrification::turnGrey() {
  Shader* grey = ResourceManager::Instance().LoadShader("Custom/Transparent Gray");
  if (!grey || !player_.model()) return;
  for (const auto& child : player_.model()->children()) {
    const auto* renderer = child->get<Renderer>();
    Material* material = renderer ? renderer->material() : nullptr;
    if (material) ownShaders_.try_emplace(share(material), std::exchange(material->shader, grey));
  }
}

void Petrification::restoreShaders() {
  for (const auto& [material, shader] : std::exchange(ownShaders_, {})) material->shader = shader;
}

}  // namespace client
