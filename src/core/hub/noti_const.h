#pragma once

// Names of notifications: those that the client's own code sends or answers. The scripts have their own list.
namespace client::NotiConst {

// ---- requests

inline constexpr auto START_UP = "startUp";
inline constexpr auto INIT_PROXY = "InitProxy";
inline constexpr auto MENU_OPEN = "menuOpen";
inline constexpr auto GAME_EnterMap = "GAME_EnterMap";

// ---- requests: guilds

inline constexpr auto S_FACTION_LIST = "sFactionList";
inline constexpr auto S_JOIN_IN_FACTION = "sJoinInFaction";
inline constexpr auto S_CANCEL_JOIN_IN_FACTION = "sCancelJoinInFaction";
inline constexpr auto S_CREATE_FACTION = "sCreateFaction";
inline constexpr auto S_EXIT_FACTION = "sExitFaction";
inline constexpr auto S_EDIT_FACTION_INTRO = "sEditFactionIntro";
inline constexpr auto S_FACTION_DONATE = "sFactionDonate";
inline constexpr auto S_GET_FACTION_SHOP_INFO = "sGetFactionShopInfo";
inline constexpr auto S_EXCHANGE_FACTION_SHOP = "sExchangeFactionShop";
inline constexpr auto S_FACTION_SKILL = "sFactionSkill";
inline constexpr auto S_LEARN_FACTION_SKILL = "sLearnFactionSkill";
inline constexpr auto S_MEMBER_MANAGER = "sMemberManager";
inline constexpr auto S_MY_FACTION_INFO = "sMyFactionInfo";
inline constexpr auto S_FACTION_POST_MAN = "sfactionPostMan";
inline constexpr auto S_FACTION_CHANGE_TO_LEAGER = "sfactionChangeToLeager";
inline constexpr auto S_LEAVE_FACTION = "sLeaveFaction";
inline constexpr auto S_FACTION_LOG = "sFactionLog";
inline constexpr auto S_FACTION_AUDIT = "sFactionAudit";
inline constexpr auto S_ACCEPT_FACTION_AUDIT = "sAcceptFactionAudit";
inline constexpr auto S_REJECT_FACTION_AUDIT = "sRejectFactionAudit";
inline constexpr auto S_HAS_FACTION = "sHasFaction";
inline constexpr auto S_ENTER_FACTION_BOR_FIRE = "sEnterFactionBorFire";
inline constexpr auto S_JOIN_FIGHT_FACTION = "sJoinFightFaction";
inline constexpr auto S_ADD_FIGHT_FACTION_HIT = "sAddFightFactionHit";
inline constexpr auto S_EXIT_FACTION_FIGHT = "sExitFactionFight";
inline constexpr auto S_USE_TREASURE_MAP_GOOD = "sUseTreasureMapGood";
inline constexpr auto S_FINISH_TREASURE_MAP = "sFinishTreasureMap";
inline constexpr auto S_SELECTED_TREASUREMAP = "sSelectedTreasure";
inline constexpr auto S_SERVER_TIME = "sServerTime";
inline constexpr auto S_ENTER_FACTION_GUARD = "sEnterFactionGuard";
inline constexpr auto S_SALARY_FACTION = "sSalaryFaction";
inline constexpr auto S_DONATE_LEFT = "sDonateLeft";
inline constexpr auto S_FACTION_ACCEPT = "sFactionAccept";
inline constexpr auto S_JOIN_FIGHT_FACTION_QUAN = "sJoinFightFactionQuan";
inline constexpr auto S_FACTION_PROTECT_WIN_INFO = "sFactionProtectWinInfo";
inline constexpr auto S_OPEN_FACTION_PROTECT = "sOpenFactionProtect";
inline constexpr auto S_ENTER_FACTION_PROTECT = "sEnterFactionProtect";
inline constexpr auto S_FACTION_PROTECT_RANK = "sFactionProtectRank";
inline constexpr auto s_FERankInfo = "s_FERankInfo";
inline constexpr auto S_RECRUIT_FACTION = "sRecruitFaction";
inline constexpr auto S_RENAME_FACTION = "sRenameFaction";
inline constexpr auto sCrystal_FactionList = "sCrystal_FactionList";
inline constexpr auto S_ENTER_OTHER_FACTION = "sEnterOtherFaction";
inline constexpr auto S_IS_SAME_FACTION = "sIsSameFaction";
inline constexpr auto s_FECarPosition = "s_FECarPosition";

// ---- requests: dungeons

inline constexpr auto S_FUBEN_NEWBIE = "sFubenNewbie";
inline constexpr auto S_EXCHALLENGE_FUBEN = "sExchallengeFuben";
inline constexpr auto S_MOPUP_FUBEN = "sMopupFuben";
inline constexpr auto S_FUBEN_START = "sFubenStart";
inline constexpr auto S_FUBEN_PAUSE = "sFubenPause";
inline constexpr auto S_FUBEN_EXIT = "sFubenExit";
inline constexpr auto S_EXIT_NEWBIE = "sExitNewbie";
inline constexpr auto S_PLAYER_SLIDE = "sPlayerSlide";
inline constexpr auto S_FUBEN_ZHANYAO = "sFubenZhanyao";
inline constexpr auto S_TURN_CARD = "sTurnCard";
inline constexpr auto S_FUBEN_CHAPTER = "sFubenChapter";
inline constexpr auto S_FUBEN_MOPUP_INFO = "sFubenMopupInfo";
inline constexpr auto S_FUBEN_MOPUP_AWARD = "sFubenMopupAward";
inline constexpr auto S_FUBEN_MOPUP = "sFubenMopup";
inline constexpr auto S_FUBEN_FAST_MOPUP = "sFubenFastMopup";
inline constexpr auto S_FUBEN_OVER_POPUP = "sFubenOverMopup";
inline constexpr auto S_FUBEN_TEAM_INFO = "sFubenTeamInfo";
inline constexpr auto S_FUBEN_RESPONSE_TEAM = "sFubenResponseTeam";
inline constexpr auto S_FUBEN_PREPARE = "sFubenPrepare";
inline constexpr auto S_FUBEN_AVATAR_LIST = "sFubenAvatarList";
inline constexpr auto S_FUBEN_RECRUIT = "sFubenRecruit";
inline constexpr auto S_FUBEN_DISSOLVE = "sFubenDissolve";
inline constexpr auto S_FUBEN_TEAM_FRIEND = "sFubenTeamFriend";
inline constexpr auto S_FUBEN_MOPUP_STOP = "sFubenMopupStop";
inline constexpr auto S_FUBEN_TIME = "sFubenTime";
inline constexpr auto S_FUBEN_FAST_TIME = "sFubenFastTime";
inline constexpr auto S_FUBEN_MOPUP_MONEY = "sFubenMopupMoney";
inline constexpr auto S_FUBEN_MONEY_MOPUP = "sFubenMoneyMopup";
inline constexpr auto S_FUBEN_RECRUIT_ALL = "sFubenRecruitAll";
inline constexpr auto S_FUBEN_SWITCH = "sFubenSwitch";
inline constexpr auto S_FUBEN_INTO = "sFubenInto";
inline constexpr auto S_FUBEN_TEAM_INFO2 = "sFubenTeamInfo2";
inline constexpr auto S_MOPUP_LEFT_TIMES = "sMopupLeftTimes";
inline constexpr auto S_FUBEN_LEFT_TIMES = "sFubenLeftTimes";
inline constexpr auto S_FUBEN_ZHEN_FA = "sFubenZhenFa";
inline constexpr auto S_TEAMER_CLOSE_WINDOW = "sTeamerCloseWindow";
inline constexpr auto S_PLAYER_JUMP_OVER = "sPlayerJumpOver";
inline constexpr auto S_START_FUBEN = "sStartFuben";
inline constexpr auto S_FUBEN_BUY_UES = "sFubenBuyUse";
inline constexpr auto S_FUBEN_REVEIVE_INFO = "sFubenReveiveInfo";
inline constexpr auto S_FUBEN_LIST = "sFubenList";
inline constexpr auto S_RECRUIT_NEWBIE = "sRecruitNewbie";
inline constexpr auto S_FUBEN_ADD_TIMES = "sFubenAddTimes";
inline constexpr auto S_DRAMA_FUBEN_START = "sDramaFubenStart";
inline constexpr auto S_DRAMA_FUBEN_STEP = "sDramaFubenStep";
inline constexpr auto S_DRAMA_FUBEN_STEP_ATTACK = "sDramaFubenStepAttack";
inline constexpr auto S_ZHANYAO_AWARD_INFO = "sZhayaoAwardInfo";
inline constexpr auto S_GET_ZHANYAO_AWARD = "sGetZhanyaoAward";
inline constexpr auto S_ENTER_FIELD_FUBEN = "sEnterFieldFuben";
inline constexpr auto S_NEW_FUBEN_FIGHT = "sNewBieFubenFight";
inline constexpr auto S_BOSS_LAST_HIT = "sBossLastHit";
inline constexpr auto S_BUY_FUEBN_TIME = "sBuyFubenTime";
inline constexpr auto S_BUY_FUEBN_STRENGTH = "sBuyFubenStrength";
inline constexpr auto S_KILL_PEOPLE = "sKillPeople";
inline constexpr auto S_SEND_MATERIAL = "sSendMaterial";
inline constexpr auto S_ENTTER_FOUR_XIANG = "sEnterFourXiang";

// ---- requests: the league war

inline constexpr auto S_RANK_HEGEMONT = "sRankHegemont";
inline constexpr auto S_ENTER_HEGEMONT = "sEnterHegemont";
inline constexpr auto S_HEGEMONT_ALL_RANK = "sHegemontAllRank";

// ---- requests: marriage

inline constexpr auto S_GIVE_FLOWER = "sGiveFlower";
inline constexpr auto S_REQUEST_MARRY = "sRequestMarry";
inline constexpr auto S_REQUEST_PRAYER = "sRequestPrayer";
inline constexpr auto S_RESPONSE_MARRY = "sResponseMarry";
inline constexpr auto S_WISH_INFO = "sWishInfo";
inline constexpr auto S_EDIT_WISH = "sEditWish";
inline constexpr auto S_REQUEST_MARRY_TYPE = "sRequestMarryType";
inline constexpr auto S_COUPLE_MENU = "sCoupleMenu";

// ---- requests: sworn brotherhood

inline constexpr auto S_SWORN = "sSworn";
inline constexpr auto S_OPEN_SWORN_PANEL = "sOpenSwornPanel";
inline constexpr auto S_CHANGE_OATH = "sChangeOath";
inline constexpr auto S_GIVE_WINE = "sGiveWine";
inline constexpr auto S_PART_COMPANY = "sPartCompany";
inline constexpr auto S_EASY_FORM_TEAM = "sEasyFormTeam";
inline constexpr auto S_OPEN_SWORN_MISSION_PANEL = "sOpenSwornMissionPanel";
inline constexpr auto S_DRAW_SWORN_MISSION_AWARD = "sDrawSwornMissionAward";

// ---- news for the screens

inline constexpr auto CHANGE_BATTLE_STATE = "ChangeBattleState";
inline constexpr auto CHANGE_HOOK_STATES = "changeHookStates";
inline constexpr auto CHAT_CLEAR_MSG = "sClearMsg";
inline constexpr auto CHAT_VOICE_CLOSE = "Friend_CloseVoice";
inline constexpr auto CLOSE_MINI_MAP = "closeMiniMap";
inline constexpr auto CONTRACT_UPDATE = "contractUpdate";
inline constexpr auto ENABLE_SKILL = "EnableSkill";
inline constexpr auto GAME_ChangeFighting = "GAME_ChangeFighting";
inline constexpr auto GAME_CheckAutoHookOrTask = "GAME_CheckAutoHookOrTask";
inline constexpr auto GAME_FightNumber = "GAME_FightNumber";
inline constexpr auto GAME_LeaveMap = "GAME_LeaveMap";
inline constexpr auto GAME_OperateAlert = "GAME_OperateAlert";
inline constexpr auto GAME_OperateAlertExp = "GAME_OperateAlertExp";
inline constexpr auto GAME_RefreshModuleData = "GAME_RefreshModuleData";
inline constexpr auto GAME_UpdateProgress = "GAME_UpdateProgress";
inline constexpr auto GAME_UpdateProgressText = "GAME_RefreshLoadingState";
inline constexpr auto GAME_UpdateRoleModel = "GAME_UpdateRoleModel";
inline constexpr auto GET_PARTNER_INFO = "GetPartnerInfo";
inline constexpr auto HIDE_TASK_TISHI = "hideTaskTishi";
inline constexpr auto LVL_UP = "lvlUp";
inline constexpr auto MAIN_ChangeWarmTip = "ChangeWarmTip";
inline constexpr auto MAIN_CloseCollect = "CloseCollect";
inline constexpr auto MAIN_HookExp = "MAIN_HookExp";
inline constexpr auto MAIN_IsShowBRIcon = "IsShowBRIcon";
inline constexpr auto MAIN_IsShowModuleList = "IsShowModuleList";
inline constexpr auto MAIN_ShowCamera = "MAIN_ShowCamera";
inline constexpr auto MAIN_ShowCollect = "ShowCollect";
inline constexpr auto ON_WING_SKILL = "OnWingSkill";
inline constexpr auto PLAY_VOICE_EFFECT = "PlayVoiceEffect";
inline constexpr auto R_ChangeWing = "R_ChangeWing";
inline constexpr auto R_DEL_BLACK_INFO = "rDelBlackInfo";
inline constexpr auto R_DEL_FRIEND_INFO = "rDelFriendInfo";
inline constexpr auto R_DONATE_LEFT = "rDonateLeft";
inline constexpr auto R_EDIT_WISH = "rEditWish";
inline constexpr auto R_FUBEN_AVATAR_LIST = "rFubenAvatarList";
inline constexpr auto R_FUBEN_CHAPTER = "rFubenChapter";
inline constexpr auto R_FUBEN_LEFT_TIMES = "rFubenLeftTimes";
inline constexpr auto R_FUBEN_LIST = "rFubenList";
inline constexpr auto R_FUBEN_MOPUP_INFO = "rFubenMopupInfo";
inline constexpr auto R_FUBEN_PREPARE_UPDATE = "rFubenPrepareUpdate";
inline constexpr auto R_FUBEN_TEAM_FRIEND = "rFubenTeamFriend";
inline constexpr auto R_FUBEN_ZHANYAO = "rFubenZhanyao";
inline constexpr auto R_GET_ZHANYAO_AWARD = "rGetZhanyaoAward";
inline constexpr auto R_MOPUP_LEFT_TIMES = "rMopupLeftTimes";
inline constexpr auto R_STRANGER_INFO = "rStrangerInfo";
inline constexpr auto R_TEAM_LEFT_TIMES = "rTeamLeftTimes";
inline constexpr auto R_TURN_CARD = "rTurnCard";
inline constexpr auto R_UPDATE_STATE = "RupdateState";
inline constexpr auto R_ZHANYAO_AWARD_INFO = "rZhayaoAwardInfo";
inline constexpr auto REFRESH_ROLE_DATA = "refreshRoleData";
inline constexpr auto REMOVE_ICON = "sRemoveIcon";
inline constexpr auto S_ADD_FRIEND_TO_LIST = "sAddFriendToList";
inline constexpr auto S_CHANGE_SKILL_POS = "changeSkillPos";
inline constexpr auto S_CHANGE_SKILL_SCHEME = "sChangeSkillScheme";
inline constexpr auto S_FACTION_OCCUPY_RES = "sFactionOccupyRes";
inline constexpr auto S_GET_ACTIVITY_LIST_INFO = "sGetActivityListInfo";
inline constexpr auto S_GET_PLAYER_PROPERTY_INFO = "sGetPlayerPropertyInfo";
inline constexpr auto S_GOOD_FRIEND_INFO = "sGoodFriendInfo";
inline constexpr auto S_HOOKING_INFO = "sHookingInfo";
inline constexpr auto S_PET_MOVE = "sPetMove";
inline constexpr auto S_SAVE_PEOPLE = "sSavePeople";
inline constexpr auto S_SCENE_CHANGE = "sSceneChange";
inline constexpr auto S_SEALINGGODDATA = "S_SEALINGGODDATA";
inline constexpr auto S_SEND_MSG_PUBLIC = "sSendMsgPublic";
inline constexpr auto S_STOP_HOOKING = "sStopHooking";
inline constexpr auto S_TASK_READ_BAR = "sTaskReadBar";
inline constexpr auto S_TRANSFER_TO_SPECIAL_POSITION = "sTransferToSpecialPosition";
inline constexpr auto S_VIP_INFO = "sVipInfo";
inline constexpr auto SET_SKILL_IS_ATTACK = "SetSkillIsAttack";
inline constexpr auto SHOW_BOSS_SKILL_BAR = "showBossSkillBar";
inline constexpr auto SHOW_ICON = "MainShowTipIcon";
inline constexpr auto SHOW_NPC_HEAD = "showNpcHead";
inline constexpr auto TEAM_nUpdateOneself = "TEAM_nUpdateOneself";
inline constexpr auto UPDATE_NPC_HP = "updateNpcHp";
inline constexpr auto UPDATE_PARTNER_HP = "updaterPartnerHp";
inline constexpr auto UPDATE_PLAYER_EXP = "updatePlayerExp";
inline constexpr auto UPDATE_PLAYER_HP = "updatePlayerHp";
inline constexpr auto UPDATE_SKILL_EQUIP_STATE = "updateSkillEquipState";

}  // namespace client::NotiConst
