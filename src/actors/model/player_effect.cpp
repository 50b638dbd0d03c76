#include "actors/model/player_effect.h"

#include "core/tables/config_manager.h"
#include "engine/objects/services.h"
#include "resources/url_manager.h"

namespace client {

PlayerEffectData::PlayerEffectData(std::string sid)
    : srcId_(std::move(sid)), config_(the<ConfigManager>().table("playerHanger")[srcId_]) {}

PlayerEffectData::PosData PlayerEffectData::getPosData(int state) const {
  constexpr const char* placements[] = {"nor", "ride", "plane"};
  const Json place = state >= 0 && state < std::ssize(placements) ? config_[placements[state]] : Json();
  auto number = [&](const char* key) { return float(place[key].toInteger().value_or(0)); };
  return {{number("posX"), number("posY"), number("posZ")},
          {number("rotX"), number("rotY"), number("rotZ")},
          place["bone"].toText()};
}

std::string PlayerEffect::getFilePath() const { return UrlManager::ModelPath(data.fileName(), data.typeString()); }

}  // namespace client
