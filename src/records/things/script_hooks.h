#pragma once
#include <array>
#include <span>

#include "engine/values/value.h"

namespace client {

// A function through which the scripts watch or steer the actors, found by its name at each call. A missing function is
// skipped, a failing one is logged, and both answer false. Like any call out, it may end its caller.
//
//   if (!UserModel::IsShield(this)) UserModel::OnLoad(this);
struct ScriptHook {
  enum Need { optional, expected };  // a missing function is logged once if it is `expected`

  template <class... Arguments>
  bool operator()(const Arguments&... arguments) const {
    return call(std::array<Value, sizeof...(Arguments)>{Value(arguments)...});
  }
  bool call(std::span<const Value> arguments) const;

  const char* name;
  Need need = optional;
};

namespace ModelManager {
inline constexpr ScriptHook AddModel{"ModelManager.AddModel"};        // (kind, id, scene object, true)
inline constexpr ScriptHook RemoveModel{"ModelManager.RemoveModel"};  // (id, true)
inline constexpr ScriptHook RemoveAllModel{"ModelManager.RemoveAllModel"};
}  // namespace ModelManager

namespace ModelSelection {
inline constexpr ScriptHook SelectModel{"ModelSelection.SelectModel"};  // (scene object, selected)
}

// (scene object): true lets the own player attack it. `FightControl` itself is a class of the client.
inline constexpr ScriptHook CanAttack{"FightControl.CanAttack"};

// Each gets the actor.
namespace AnimalModel {
inline constexpr ScriptHook OnClick{"AnimalModel.OnClick"};
inline constexpr ScriptHook OnLoad{"AnimalModel.OnLoad"};
inline constexpr ScriptHook OnDestroy{"AnimalModel.OnDestroy"};
inline constexpr ScriptHook IsShield{"AnimalModel.IsShield"};  // true hides the monster
}  // namespace AnimalModel

// Each gets the player, unless it says otherwise.
namespace UserModel {
inline constexpr ScriptHook OnLoad{"UserModel.OnLoad", ScriptHook::expected};
inline constexpr ScriptHook OnClick{"UserModel.OnClick", ScriptHook::expected};
inline constexpr ScriptHook OnDestroy{"UserModel.OnDestroy", ScriptHook::expected};
inline constexpr ScriptHook SetLabelPos{"UserModel.SetLabelPos", ScriptHook::expected};
// True hides the player.
inline constexpr ScriptHook IsShield{"UserModel.IsShield", ScriptHook::expected};
// (name of a layer): true hides it.
inline constexpr ScriptHook IsShieldAppearance{"UserModel.IsShieldAppearance", ScriptHook::expected};
// (player, follower): true hides the follower.
inline constexpr ScriptHook IsShieldFollower{"UserModel.IsShieldFollower", ScriptHook::expected};
// (player, action type, action index): true keeps the current action.
inline constexpr ScriptHook SetAction{"UserModel.SetAction", ScriptHook::expected};
// (player, fights)
inline constexpr ScriptHook RefreshFightState{"UserModel.RefreshFightState", ScriptHook::expected};
// (player, rides, id of the mount before as text or none)
inline constexpr ScriptHook RefreshMountState{"UserModel.RefreshMountState", ScriptHook::expected};
}  // namespace UserModel

// Of the own player.
namespace PlayerModel {
inline constexpr ScriptHook OnStartMove{"PlayerModel.OnStartMove"};
inline constexpr ScriptHook OnStopMove{"PlayerModel.OnStopMove"};
inline constexpr ScriptHook Attacked{"PlayerModel.Attacked"};
inline constexpr ScriptHook OnReachTarget{"PlayerModel.OnReachTarget"};            // (player, move type, target)
inline constexpr ScriptHook IsShieldAppearance{"PlayerModel.IsShieldAppearance"};  // as those of UserModel
inline constexpr ScriptHook IsShieldFollower{"PlayerModel.IsShieldFollower"};
}  // namespace PlayerModel

namespace DropItemModel {
inline constexpr ScriptHook OnLoad{"DropItemModel.OnLoad"};  // (drop)
}

// An entry of the scripts' table of pets, with "module_name" and "effectPath"; null when there is none.
std::shared_ptr<ScriptTable> petAppearance(int id);

}  // namespace client
