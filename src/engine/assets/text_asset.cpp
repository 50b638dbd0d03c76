/*
 * Describes text assets for the scripts, with their bytes as read-only `text`.
 */
#include "engine/assets/text_asset.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<TextAsset> c) { c.base<Asset>().property<&TextAsset::bytes>("text"); }

}  // namespace engine
