#include "features/league_war/hegemont_util.h"

#include "engine/log.h"
#include "paths/map_config.h"
#include "paths/map_data.h"
#include "paths/map_util.h"
#include "records/role/fu_ben_util.h"
#include "world/registry/thing_util.h"

namespace client {

HegemontUtil::HegemontUtil() {
  // A map that is still loading then counts only in the war's scene.
  the<ThingUtil>().sceneEnds += Callback<void()>(this, [this] { askedIn_.reset(); });
}

void HegemontUtil::changeMpt() {
  askedIn_ = the<MapConfig>().currSceneId;
  file_.load(MapUtil::getSceneMptPath(FuBenUtil::XIAN_YU_ZHENG_BA, currentPos), ResourceType::WeakAsset,
             Callback<void(TextAsset&)>::to<&HegemontUtil::mptComplete>(this));
}

void HegemontUtil::mptComplete(TextAsset& file) {
  const std::string& scene = the<MapConfig>().currSceneId;
  if (scene == askedIn_ || scene == std::to_string(FuBenUtil::XIAN_YU_ZHENG_BA)) {
    guarded("The map " + file.name, [&] { MapData::readAsCurrent(file.bytes, FuBenUtil::XIAN_YU_ZHENG_BA); });
  }
  file_.drop();
}

}  // namespace client
