#pragma once

// Names of windows and modules: those that the client's own code uses. The scripts have their own list.
namespace client::ModuleParam {

inline constexpr auto AREA = "area";
inline constexpr auto EDIT_WISH_WINDOW = "EditWishWindow";
inline constexpr auto FRIEND_WINDOW = "FriendWindow";
inline constexpr auto FU_BEN_TEAM = "fuBenTeam";
inline constexpr auto LOADING_WINDOW = "LoadingWindow";
inline constexpr auto MARRIAGE_WINDOW = "MarriageWindow";
inline constexpr auto MY_ALERT = "myAlert";
inline constexpr auto NPC_TALK = "NPCTalkWindow";
inline constexpr auto PLAYER_DEAD_WINDOW = "PlayerDeadWindow";
inline constexpr auto TEST = "test";

}  // namespace client::ModuleParam
