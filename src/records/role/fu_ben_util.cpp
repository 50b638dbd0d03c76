/*
 * Tells what kind of scene the own role is in, and keeps the dungeon state that client and scripts
 * share. The questions are static and compare the current scene id of PlayerData with single ids
 * or ranges, so they follow each change of scene without being told. The state lies in the fields
 * of the one shared object, and clear resets a part of it. The questions don't read these fields,
 * so clear doesn't change their answers.
 */
#include "records/role/fu_ben_util.h"

#include "engine/classes/class.h"
#include "records/things/player_data.h"

namespace client {
namespace {

// Both ends belong to the range: for 20700 to 20899 the scene 20899 is in and 20900 is out.
bool isAmong(int scene, int first, int last) { return scene >= first && scene <= last; }

}  // namespace

bool FuBenUtil::isOneWaySending() {
  const int scene = the<PlayerData>().sceneId();
  // Three single scenes and the whole range of the main story count. The 0 asks for the own scene,
  // so 30501 and 20750 give true and 10400 gives false.
  return scene == CHENG_CHI_DA_TING || scene == CHENG_NEI_MI_SHI || scene == XIAN_YU_ZHENG_BA || isZhuXianFuBen(0);
}

bool FuBenUtil::isZhuXianFuBen(int sceneId) {
  // The test for `data` comes first, so before login the answer is false even for an id that is
  // passed in. After it, 20750 gives true wherever the role is, while 0 in scene 10400 gives
  // false.
  return the<PlayerData>().data && isAmong(sceneId ? sceneId : the<PlayerData>().sceneId(), 20700, 20899);
}

// The range takes in MAIN_CITY (10400) and also HOOK_FUBEN (12001), but not the main story's
// dungeons from 20700 on.
bool FuBenUtil::isNormalScene() { return isAmong(the<PlayerData>().sceneId(), 10000, 19999); }
// This range ends right before that of isPeakPromot begins, so at most one of the two is true:
// 70199 belongs here, 70200 there.
bool FuBenUtil::isPeakEliminate() { return isAmong(the<PlayerData>().sceneId(), 70100, 70199); }
bool FuBenUtil::isPeakPromot() { return isAmong(the<PlayerData>().sceneId(), 70200, 70299); }
bool FuBenUtil::isHunter() { return the<PlayerData>().sceneId() == HUNTER; }
bool FuBenUtil::isInFactionExpress() { return the<PlayerData>().sceneId() == FACTION_EXPRESS; }

// Only these four are reset. `chapter`, `piece`, `strength`, `left_strength_buy`, `isFirstEnter`,
// `isCrossServer` and `isSecondJump` keep their values, so whoever needs them fresh has to set
// them. A new field that must not outlive the game world belongs in this list.
void FuBenUtil::clear() {
  fuBenId = 0;
  left_relive = 0;
  isInArea = false;
  isInTowards = false;
}

void describe(Class<FuBenUtil> c) {
  // Constants and class methods belong to the class itself, while clear and the fields need the
  // shared object. A scene id added to the header stays unknown to scripts until it gets a line
  // here as well.
  c.constructor<>()
      .constant("FIRST_SCENEID", FuBenUtil::FIRST_SCENEID)
      .constant("FACTION_GUARD_SCENEID", FuBenUtil::FACTION_GUARD_SCENEID)
      .constant("FIGHTING_READY_SCENE", FuBenUtil::FIGHTING_READY_SCENE)
      .constant("FIGHTING_SCENE", FuBenUtil::FIGHTING_SCENE)
      .constant("XIAN_YU_ZHENG_BA", FuBenUtil::XIAN_YU_ZHENG_BA)
      .constant("FACTION_PROTECT", FuBenUtil::FACTION_PROTECT)
      .constant("FACTION_EXPRESS", FuBenUtil::FACTION_EXPRESS)
      .constant("TREASUREMAP_SCENEID", FuBenUtil::TREASUREMAP_SCENEID)
      .constant("MAIN_CITY", FuBenUtil::MAIN_CITY)
      .constant("RI_YUE_ZHENG_HUI", FuBenUtil::RI_YUE_ZHENG_HUI)
      .constant("TowardsWelkin", FuBenUtil::TowardsWelkin)
      .constant("AREA", FuBenUtil::AREA)
      .constant("COUPLE_PK", FuBenUtil::COUPLE_PK)
      .constant("GONG_BOSS", FuBenUtil::GONG_BOSS)
      .constant("PUSH_BOSS", FuBenUtil::PUSH_BOSS)
      .constant("PUSH_BOSS2", FuBenUtil::PUSH_BOSS2)
      .constant("LIPUSH_BOSS", FuBenUtil::LIPUSH_BOSS)
      .constant("topWarSceneId", FuBenUtil::topWarSceneId)
      .constant("SELF_DELIVERY", FuBenUtil::SELF_DELIVERY)
      .constant("NEWBIE_FUBEN2", FuBenUtil::NEWBIE_FUBEN2)
      .constant("NEWBIE_FUBEN3", FuBenUtil::NEWBIE_FUBEN3)
      .constant("NEWBIE_FUBEN4", FuBenUtil::NEWBIE_FUBEN4)
      .constant("FACTION_CAR_MAP", FuBenUtil::FACTION_CAR_MAP)
      .constant("KILL_PEOPLE", FuBenUtil::KILL_PEOPLE)
      .constant("HUNTER", FuBenUtil::HUNTER)
      .constant("CHENG_CHI_DA_TING", FuBenUtil::CHENG_CHI_DA_TING)
      .constant("CHENG_NEI_MI_SHI", FuBenUtil::CHENG_NEI_MI_SHI)
      .constant("TONG_XIN_ZHI_JING", FuBenUtil::TONG_XIN_ZHI_JING)
      .constant("HOOK_FUBEN", FuBenUtil::HOOK_FUBEN)
      .constant("HOLY_ROAD", FuBenUtil::HOLY_ROAD)
      .constant("TIANJIE_BOSS", FuBenUtil::TIANJIE_BOSS)
      .constant("FuBen_Beauty", FuBenUtil::FuBen_Beauty)
      .classMethod<&FuBenUtil::isOneWaySending>("isOneWaySending")
      .classMethod<&FuBenUtil::isZhuXianFuBen>("isZhuXianFuBen")
      .classMethod<&FuBenUtil::isNormalScene>("isNormalScene")
      .classMethod<&FuBenUtil::isPeakEliminate>("isPeakEliminate")
      .classMethod<&FuBenUtil::isPeakPromot>("isPeakPromot")
      .classMethod<&FuBenUtil::isHunter>("isHunter")
      .classMethod<&FuBenUtil::isInFactionExpress>("isInFactionExpress")
      .method<&FuBenUtil::clear>("clear")
      .field<&FuBenUtil::fuBenId>("fuBenId")
      .field<&FuBenUtil::chapter>("chapter")
      .field<&FuBenUtil::piece>("piece")
      .field<&FuBenUtil::strength>("strength")
      .field<&FuBenUtil::left_strength_buy>("left_strength_buy")
      .field<&FuBenUtil::left_relive>("left_relive")
      .field<&FuBenUtil::isFirstEnter>("isFirstEnter")
      .field<&FuBenUtil::isCrossServer>("isCrossServer")
      .field<&FuBenUtil::isSecondJump>("isSecondJump")
      .field<&FuBenUtil::isInArea>("isInArea")
      .field<&FuBenUtil::isInTowards>("isInTowards");
}

}  // namespace client
