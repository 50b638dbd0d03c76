#pragma once

// Names of notifications that several places in the client send or answer. A name that only one place needs is written
// out there. The scripts have their own list.
namespace client::NotiConst {

inline constexpr auto START_UP = "startUp";
inline constexpr auto INIT_PROXY = "InitProxy";
inline constexpr auto MENU_OPEN = "menuOpen";
inline constexpr auto GAME_EnterMap = "GAME_EnterMap";
inline constexpr auto GAME_LeaveMap = "GAME_LeaveMap";
inline constexpr auto GAME_OperateAlert = "GAME_OperateAlert";
inline constexpr auto GAME_StopHooking = "GAME_StopHooking";
inline constexpr auto GAME_UpdateProgress = "GAME_UpdateProgress";
inline constexpr auto GAME_UpdateProgressText = "GAME_RefreshLoadingState";
inline constexpr auto MAIN_ChangeWarmTip = "ChangeWarmTip";
inline constexpr auto MAIN_CloseCollect = "CloseCollect";
inline constexpr auto MAIN_IsShowBRIcon = "IsShowBRIcon";
inline constexpr auto SHOW_ICON = "MainShowTipIcon";
inline constexpr auto CHAT_VOICE_CLOSE = "Friend_CloseVoice";
inline constexpr auto S_EDIT_WISH = "sEditWish";
inline constexpr auto S_JOIN_FIGHT_FACTION_QUAN = "sJoinFightFactionQuan";
inline constexpr auto S_PLAYER_JUMP_OVER = "sPlayerJumpOver";
inline constexpr auto S_SELECTED_TREASUREMAP = "sSelectedTreasure";
inline constexpr auto S_SEND_MSG_PUBLIC = "sSendMsgPublic";
inline constexpr auto S_SWORN = "sSworn";
inline constexpr auto S_VIP_INFO = "sVipInfo";

}  // namespace client::NotiConst

namespace client {

// The body of "ChangeWarmTip": what the own player does.
struct WarmTip {
  static constexpr int setsOff = 2;  // on another kind of walk than before
  static constexpr int stops = 3;    // also when it is steered by hand from now on
};

}  // namespace client
