#include "combat/effects/effect_uitl.h"

#include "engine/objects/services.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node.h"
#include "engine/space/renderer.h"

namespace client {

void EffectUitl::FixSharders(const Node& t) {
  for (const Renderer* renderer : t.getBelow<Renderer>(true)) ApplyShader(*renderer);
}

void EffectUitl::ApplyShader(const Renderer& item) {
  for (const auto& material : item.materials()) {
    if (!material || !material->shader) continue;
    if (Shader* own = the<Assets>().shader(material->shader->name)) material->shader = own;
  }
}

}  // namespace client
