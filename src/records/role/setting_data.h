#pragma once
#include <cstdint>
#include <memory>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {
class ScriptTable;
}

namespace client {

// The player's settings: the<SettingData>(). The scripts store and set them. To shield is to hide.
struct SettingData : OneOfAKind {
  bool isOpenMusic = true;
  bool isOpenSound = true;
  float musicVolume = 0.5f;
  float soundVolume = 0.5f;
  bool isAutoAdjustExpress = false;
  bool isFluency = false;
  int32_t chatInfo = 0;  // switches for chat and voice, see VoiceSetUtil
  int qualityLvl = 0;
  bool isHighFrameRate = false;
  int playerLimitNum = 0;  // below 1 all other players are hidden
  int monsterLimitNum = 0;
  bool isShieldEffect = false;      // effects that other players cause
  bool isShieldAppearance = false;  // other players' titles
  bool isShieldFollower = false;
  bool isShieldPropName = false;
  bool isShieldFriend = false;
  bool isShieldSelfEffect = false;  // effects that the own player and its followers cause
  bool isShieldSelfAppearance = false;
  bool isShieldSelfFollower = false;
  bool isShieldSceneEffect = false;
  bool isAutoOutFightBeauty = false;
  std::shared_ptr<ScriptTable> extData;
};
void describe(Class<SettingData> c);

}  // namespace client
