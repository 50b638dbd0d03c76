#include "app/world_entry.h"

#include <utility>

#include "actors/own/role_player.h"
#include "actors/things/exit_effect.h"
#include "app/phone/sdk_interface.h"
#include "audio/sounds/audio_manager.h"
#include "combat/effects/effect_manager.h"
#include "combat/fights/end_fights.h"
#include "core/application/game_manager.h"
#include "core/environment/platform_utility.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "records/role/auto_route_vo.h"
#include "records/role/fu_ben_util.h"
#include "records/things/player_data.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "ui/skin/style.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"
#include "world/registry/thing_util.h"
#include "world/scenes/scene_3d_control.h"
#include "world/scenes/world_map_util.h"

namespace client {

void WorldEntry::EnterScene() {
  if (isLeaving()) {
    state_ = State::leavingToReturn;
    return;
  }
  state_ = State::entering;
  guarded("Entering the game world", [this] { takeStepsIn(); });
  state_ = State::settled;
}

void WorldEntry::ExitScene() {
  const bool wasLeaving = isLeaving();
  state_ = State::leaving;
  if (wasLeaving) return;
  takeStepsOut();
  if (std::exchange(state_, State::settled) == State::leavingToReturn) EnterScene();
}

// The first failure ends them, and so does a script that leaves or enters anew.
void WorldEntry::takeStepsIn() {
  const Callback<void()> steps[]{
      // The heartbeat stopped with the last stay's timers. It comes first: the connection needs it even when a later
      // step fails.
      [] { NetworkManager::Instance().startHeartbeat(); },
      [] { SDKInterface::Instance().ServerLogin(); },
      [] { the<AudioManager>().removeAllSound(true); },
      [] {
        if (!PlatformUtility::IsWindows()) the<UpdateResourceBackground>().continueToUpdate();
      },
      [] { AppFacade::Instance().SendNotification(NotiConst::INIT_PROXY); },
      [this] { beginCoolDowns(); },
      [this] { beginWorld(); },
      [] { the<Style>().init(); },
      [] { the<MainWinUtil>().Init(); },
      [] { GameManager::Instance().CallFunction("Game.OnStart", {}); },
  };
  for (const auto& step : steps) {
    if (state_ == State::entering) step();
  }
}

// What fails must not keep the rest of a dead world alive.
void WorldEntry::takeStepsOut() {
  const std::pair<const char*, Callback<void()>> steps[]{
      {"the world", [this] { endWorld(); }},
      // One that the world didn't know: scripts have made it meanwhile, or taken it out of GlobalVar.
      {"the own player", [] { RolePlayer::endInstance(); }},
      {"the fights", [] { endFights(); }},
      {"the cool-downs", [this] { endCoolDowns(); }},
      {"the windows", [] { the<PopupUtil>().closeAllWin("", false); }},
      {"the clock", [] { the<TimeManager>().dispose(); }},
      {"the sounds", [] { the<AudioManager>().removeAllSound(true); }},
      {"the timers", [] { the<FrameTimerManager>().clear(); }},
      {"the message handlers", [] { the<MsgUtil>().removeAllEventListener(); }},
      {"the list of windows", [] { the<ModuleConfig>().reset(); }},
      {"the commands", [] { AppFacade::Instance().reset(); }},
      {"the effects", [] { endEffects(); }},
      {"the things", [] { the<ThingUtil>().endWithWorld(); }},
      // What belongs to one character or stay begins anew.
      {"the route", [] { the<WorldMapUtil>() = {}; }},
      {"the path that pets follow",
       [] {
         auto& global = the<GlobalVar>();
         global.playerWalkingPath = {};
         global.canPetMove = global.canBeautyMove = false;
       }},
      {"the exits", [] { ExitEffect::showEffect() = true; }},
      {"the skills' reach", [] { the<PlayerData>().skill_attack_dis.clear(); }},
      {"the dungeon", [] { the<FuBenUtil>().clear(); }},
      {"the pop-ups", [] { the<PopupUtil>().reset(); }},
      {"the functions", [] { the<MainWinUtil>().functionOpenDic.clear(); }},
      {"the scene", [] { Scene3DControl::Instance().DestoryCurrScene(); }},
      {"the assets", [] { ResourceManager::Instance().UnloadUnusedAssets(); }},
      {"the scripts", [] { GameManager::Instance().CallFunction("Game.OnDestroy", {}); }},
  };
  for (auto& [what, end] : steps) guarded(fmt::format("Leaving the game world, {}", what), [&] { end(); });
}

void WorldEntry::beginWorld() {
  if (!world_) world_ = std::make_unique<GameWorld>();
  world_->init();
}

void WorldEntry::endWorld() {
  if (!world_) return;
  auto world = std::move(world_);
  guarded("The end of the world", [&] { world->destroy(); });
  the<Scenes>().retire(std::move(world));  // one of its jobs may be running
}

// The scripts may enter again without having left.
void WorldEntry::beginCoolDowns() {
  endCoolDowns();
  coolDowns_ = std::make_unique<CoolDownManager>();
  the<GlobalVar>().coolManager = coolDowns_.get();
}

void WorldEntry::endCoolDowns() {
  if (coolDowns_) the<Scenes>().retire(std::move(coolDowns_));  // one may be ending just now
}

}  // namespace client
