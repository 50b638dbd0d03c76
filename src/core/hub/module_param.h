#pragma once

// Names of windows and modules: those that the client's own code uses. The scripts have their own list.
namespace client::ModuleParam {

inline constexpr auto AREA = "area";
inline constexpr auto EDIT_WISH_WINDOW = "EditWishWindow";
inline constexpr auto FACTION_LIST_POPUP = "factionListPopup";
inline constexpr auto FRIEND_WINDOW = "FriendWindow";
inline constexpr auto FU_BEN_MOPUP = "fuBenMopup";
inline constexpr auto FU_BEN_TEAM = "fuBenTeam";
inline constexpr auto MARRIAGE_WINDOW = "MarriageWindow";
inline constexpr auto MY_ALERT = "myAlert";
inline constexpr auto NPC_TALK = "NPCTalkWindow";
inline constexpr auto OTHERPLAYERINFO = "OtherGameInfoWindow";
inline constexpr auto PACK = "PackWindow";
inline constexpr auto PLAYER_DEAD_WINDOW = "PlayerDeadWindow";
inline constexpr auto TEST = "test";

}  // namespace client::ModuleParam
