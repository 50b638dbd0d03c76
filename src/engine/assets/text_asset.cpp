#include "engine/assets/text_asset.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<TextAsset> c) {
  c.base<Asset>().property<[](const TextAsset& asset) { return asset.bytes; }>("text");
}

}  // namespace engine
