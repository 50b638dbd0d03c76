/*
 * Describes the asset's class with one method, `make`, in two forms: without a parent, and with
 * one given.
 */
#include "engine/scenes/template_asset.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"

namespace engine {

void describe(Class<TemplateAsset> c) {
  c.base<Asset>()
      .method<[](const TemplateAsset& asset) -> Node& { return asset.nodes.make(); },
              [](const TemplateAsset& asset, Node* parent) -> Node& { return asset.nodes.make(parent); }>("make");
}

}  // namespace engine
