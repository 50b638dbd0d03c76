#pragma once
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

// The state of dungeons that client and scripts share, the<FuBenUtil>(), and the kinds of scenes.
struct FuBenUtil : OneOfAKind {
  static constexpr int FIRST_SCENEID = 10100;
  static constexpr int FACTION_GUARD_SCENEID = 30001;
  static constexpr int FIGHTING_READY_SCENE = 30101;
  static constexpr int FIGHTING_SCENE = 30102;
  static constexpr int XIAN_YU_ZHENG_BA = 30201;
  static constexpr int FACTION_PROTECT = 30301;
  static constexpr int FACTION_EXPRESS = 30401;
  static constexpr int TREASUREMAP_SCENEID = 10300;
  static constexpr int MAIN_CITY = 10400;
  static constexpr int RI_YUE_ZHENG_HUI = 40003;
  static constexpr int TowardsWelkin = 40005;
  static constexpr int AREA = 50001;
  static constexpr int COUPLE_PK = 50002;
  static constexpr int GONG_BOSS = 40101;
  static constexpr int PUSH_BOSS = 40103;
  static constexpr int PUSH_BOSS2 = 40113;
  static constexpr int LIPUSH_BOSS = 40104;
  static constexpr int topWarSceneId = 40006;
  static constexpr int SELF_DELIVERY = 50201;
  static constexpr int NEWBIE_FUBEN2 = 60200;
  static constexpr int NEWBIE_FUBEN3 = 60300;
  static constexpr int NEWBIE_FUBEN4 = 60400;
  static constexpr int FACTION_CAR_MAP = 10500;
  static constexpr int KILL_PEOPLE = 40007;
  static constexpr int HUNTER = 40008;
  static constexpr int CHENG_CHI_DA_TING = 30501;
  static constexpr int CHENG_NEI_MI_SHI = 30502;
  static constexpr int TONG_XIN_ZHI_JING = 21201;
  static constexpr int HOOK_FUBEN = 12001;
  static constexpr int HOLY_ROAD = 80001;
  static constexpr int TIANJIE_BOSS = 40121;
  static constexpr int FuBen_Beauty = 90001;

  // Of the own role's scene. All are false before login.
  static bool isOneWaySending();            // its exits change the scene at once
  static bool isZhuXianFuBen(int sceneId);  // a dungeon of the main story; 0 for the own scene
  static bool isNormalScene();
  static bool isPeakEliminate();
  static bool isPeakPromot();
  static bool isHunter();
  static bool isInFactionExpress();

  void clear();  // resets what ends with the game world

  int fuBenId = 0;  // the dungeon that is being entered
  int chapter = 0;
  int piece = 0;
  int strength = 0;
  int left_strength_buy = 0;
  int left_relive = 0;
  bool isFirstEnter = false;
  bool isCrossServer = false;
  bool isSecondJump = false;
  bool isInArea = false;
  bool isInTowards = false;
};
void describe(Class<FuBenUtil> c);

}  // namespace client
