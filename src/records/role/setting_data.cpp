/*
 * Registers the settings under the names by which scripts read and write them.
 */
#include "records/role/setting_data.h"

#include "engine/classes/class.h"

namespace client {

// The strings are what scripts use, so renaming one breaks the scripts that mention it, while a
// renamed C++ member only has to be changed here. A new setting stays out of their reach until it
// is added to this list. No constructor is registered, unlike for the records, because the
// settings are one shared service. All are plain fields without a setter, so a write by a script
// triggers nothing in this class.
void describe(Class<SettingData> c) {
  c.field<&SettingData::isOpenMusic>("isOpenMusic")
      .field<&SettingData::isOpenSound>("isOpenSound")
      .field<&SettingData::musicVolume>("musicVolume")
      .field<&SettingData::soundVolume>("soundVolume")
      .field<&SettingData::isAutoAdjustExpress>("isAutoAdjustExpress")
      .field<&SettingData::isFluency>("isFluency")
      .field<&SettingData::chatInfo>("chatInfo")
      .field<&SettingData::qualityLvl>("qualityLvl")
      .field<&SettingData::isHighFrameRate>("isHighFrameRate")
      .field<&SettingData::playerLimitNum>("playerLimitNum")
      .field<&SettingData::monsterLimitNum>("monsterLimitNum")
      .field<&SettingData::isShieldEffect>("isShieldEffect")
      .field<&SettingData::isShieldAppearance>("isShieldAppearance")
      .field<&SettingData::isShieldFollower>("isShieldFollower")
      .field<&SettingData::isShieldPropName>("isShieldPropName")
      .field<&SettingData::isShieldFriend>("isShieldFriend")
      .field<&SettingData::isShieldSelfEffect>("isShieldSelfEffect")
      .field<&SettingData::isShieldSelfAppearance>("isShieldSelfAppearance")
      .field<&SettingData::isShieldSelfFollower>("isShieldSelfFollower")
      .field<&SettingData::isShieldSceneEffect>("isShieldSceneEffect")
      .field<&SettingData::isAutoOutFightBeauty>("isAutoOutFightBeauty")
      .field<&SettingData::extData>("extData");
}

}  // namespace client
