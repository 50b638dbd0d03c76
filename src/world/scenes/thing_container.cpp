#include "world/scenes/thing_container.h"

#include "actors/model/utils.h"
#include "actors/own/role_player.h"
#include "actors/things/scene_effect_data.h"
#include "actors/things/sequence_thing.h"
#include "audio/sounds/audio_manager.h"
#include "audio/sounds/audio_util.h"
#include "combat/effects/effect_manager.h"
#include "core/global_var.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/log.h"
#include "engine/values/json_value.h"
#include "paths/map_config.h"
#include "paths/map_util.h"
#include "records/role/setting_data.h"
#include "records/things/an_category.h"
#include "records/things/player_data.h"
#include "records/things/sc_data.h"
#include "resources/loading/load_param.h"
#include "world/registry/thing_util.h"
#include "world/scenes/scene_3d_control.h"
#include "world/scenes/scene_cells.h"

namespace client {
namespace {

glm::vec3 scaleIn(const Json& entry) {
  return isTriple(entry["scale"]) ? neededTriple(entry, "scale") : glm::vec3(numberOr(entry, "scale", 1));
}

std::shared_ptr<ExitData> exitRecord(const Json& row, int64_t roleId) {
  auto exit = std::make_shared<ExitData>();
  exit->roleId = roleId;
  exit->kind = AnKind::EXIT;
  exit->targetSceneId = toInt(double(neededId(row["id"])));
  exit->setCategory(AnCategory::SCENE_EFFECT);
  exit->setSrcCid("chuansongzhen");
  exit->px = neededNumber(row, "posX");
  exit->py = neededNumber(row, "posY");
  return exit;
}

std::shared_ptr<NpcData> npcRecord(const std::string& id, const Json& placement, const Json& robots) {
  const Json& robot = robots[id];
  if (!robot.isMap()) throw std::invalid_argument("the table \"robot\" has no row " + id);
  auto npc = std::make_shared<NpcData>();
  npc->roleId = neededId(id);
  npc->kind = AnKind::NPC;
  npc->cid = id;
  npc->setNickname(robot["name"].toText());
  auto read = [](const Json& cell, NilUntilSet<std::string>& field) {
    if (!cell.isNull()) field = cell.toText();
  };
  npc->headSrc = npc->srcCid();
  read(robot["head_src"], npc->headSrc);
  npc->scale = glm::vec3(numberOr(robot, "scale", 1));
  read(robot["material"], npc->material);
  read(robot["model_src"], npc->modelSrc);
  read(robots[npc->srcCid()]["effect"], npc->effect);
  npc->hp = npc->maxHp = 1;
  npc->lvl = intIn(robot["lvl"]);
  npc->isHide = intIn(robot["ishidden"]);
  npc->show_name = robot["show_name"].toText() != "1";
  npc->use_rota = robot["use_rota"].toText() != "0";

  npc->px = neededNumber(placement, "posX");
  npc->py = neededNumber(placement, "posY");
  npc->dir = neededNumber(placement, "dir");
  npc->isNpcAutoCamera = placement["npcCamera"].toText() == "1";
  npc->sceneId = the<PlayerData>().sceneId();
  return npc;
}

}  // namespace

// ---- filling and emptying

void ThingContainer::sceneChanged(bool isReSound) {
  const int fill = ++fills_;
  the<ThingUtil>().exitDataList.clear();
  genrateExit();
  if (fill == fills_) genrateNpc();
  if (fill == fills_ && isReSound) genrateSound();
  if (fill == fills_) genrateEffect(true);
  RolePlayer* player = the<GlobalVar>().player.get();
  if (player && player->avatar()) player->changeTitleColor();
}

void ThingContainer::dispose() {
  ++fills_;
  ++effectFills_;
  sceneEffectClear();
  jumpDataList.clear();
  the<EffectManager>().endGroundEffects();
  the<ThingUtil>().removeAll();
}

void ThingContainer::genrateExit() {
  const Json exits = entryIn(the<ConfigManager>().table("scene"), the<PlayerData>().sceneId())["exits"];
  const int fill = fills_;
  for (size_t i = 0; i < exits.items().size() && fill == fills_; ++i) {
    guarded("An exit of the scene", [&] { the<ThingUtil>().addExitEffect(exitRecord(exits[i], 50 + i)); });
  }
}

void ThingContainer::genrateNpc() {
  const Json npcs = MapUtil::getNpcs(the<PlayerData>().sceneId());
  const Json robots = npcs.isMap() ? the<ConfigManager>().table("robot") : Json();
  const int fill = fills_;
  for (size_t i = 0; i < npcs.entries().size() && fill == fills_; ++i) {
    const Json::Entry npc = npcs.entries()[i];
    guarded("An NPC of the scene", [&] { the<ThingUtil>().addNpc(npcRecord(npc.key.toText(), npc.value, robots)); });
  }
}

void ThingContainer::genrateSound() {
  if (the<AudioUtil>().isFirstEnterGame) return;
  the<AudioManager>().isStop = false;
  the<AudioManager>().play(the<MapConfig>().currSceneId, true);
}

void ThingContainer::genrateSequenceEffect() {
  int64_t roleId = 0;
  for (const glm::vec2 point : {glm::vec2(2295, 615), glm::vec2(2115, 705), glm::vec2(1925, 826)}) {
    auto tree = std::make_shared<SquenceData>();
    tree->roleId = roleId++;
    tree->setSrcCid("shumu");
    tree->col = 4;
    tree->row = 3;
    tree->px = point.x;
    tree->py = point.y;
    the<ThingUtil>().addSquenceEffect(tree);
  }
}

// ---- effects and jump points

void ThingContainer::genrateEffect(bool isSceneEffect) {
  enum Type { ambient = 0, jumpPoint = 1, object = 4 };
  const int fill = ++effectFills_;
  jumpDataList.clear();
  const bool withAmbient = isSceneEffect && !the<SettingData>().isShieldSceneEffect;
  if (isSceneEffect) {
    sceneEffectClear();
    sceneEffectIsInit_ = withAmbient;
  }
  const Json entries = MapUtil::getEffects(the<PlayerData>().sceneId());
  for (size_t i = 0; i < entries.items().size() && fill == effectFills_; ++i) {
    const Json entry = entries[i];
    const int type = intIn(entry["type"]);
    if (type == ambient && withAmbient) guarded("AddSceneEffect error ", [&] { AddSceneEffect(entry); });
    if (type != jumpPoint && type != object) continue;
    guarded("An effect of the scene", [&] { addEffectObject(entry, 100 + i, type == jumpPoint); });
  }
}

void ThingContainer::addEffectObject(const Json& entry, int64_t roleId, bool isJumpPoint) {
  auto data = std::make_shared<ScData>();
  data->roleId = isJumpPoint && !entry["id"].isNull() ? neededId(entry["id"]) : roleId;
  data->kind = AnKind::EFFECT;
  data->setCategory(AnCategory::SCENE_EFFECT);
  data->setSrcCid(entry["src"].toText());
  data->px = neededNumber(entry, "px");
  data->py = neededNumber(entry, "py");
  data->dir = numberOr(entry, "dir", 180);
  data->scale = scaleIn(entry);
  data->rotation = rotationIn(entry);
  if (!isJumpPoint) {
    data->sphereRadius = numberOr(entry, "radius", data->sphereRadius);
    the<ThingUtil>().addEffect(data);
    return;
  }
  data->height = numberOr(entry, "height", data->height);
  data->jumpStep = toInt(numberOr(entry, "jumpStep", 0));
  data->endPos = live(entry["endPos"]);
  data->radius = neededNumber(entry, "radius");
  jumpDataList.push_back(data);
  the<ThingUtil>().addJumpEffect(data);
}

void ThingContainer::sceneEffectChange() {
  if (the<SettingData>().isShieldSceneEffect) {
    sceneEffectClear();
  } else if (!sceneEffectIsInit_) {
    genrateEffect(true);
  }
  Scene3DControl::Instance().sceneEffectChange();
}

// ---- ambient effects

void ThingContainer::AddSceneEffect(const Json& entry) {
  auto effect = std::make_shared<SceneEffectData>();
  effect->srcCid = entry["src"].toText();
  if (effect->srcCid.empty()) throw std::invalid_argument("it has no \"src\"");
  effect->hasHeight = !entry["ph"].isNull();
  effect->pos = {neededNumber(entry, "px"), effect->hasHeight ? neededNumber(entry, "ph") : 0,
                 neededNumber(entry, "py")};
  effect->standOnGround();
  effect->scale = scaleIn(entry);
  effect->rotation = rotationIn(entry);
  effect->radius = numberOr(entry, "radius", effect->radius);
  if (sceneEffectList_.empty()) FrameTimerManager::frames().add(6, 0, Tick::to<&ThingContainer::sceneEffectTick>(this));
  sceneEffectList_.push_back(std::move(effect));
}

void ThingContainer::sceneEffectTick() {
  constexpr size_t buckets = 13;
  for (size_t i = std::exchange(bucket_, (bucket_ + 1) % buckets); i < sceneEffectList_.size(); i += buckets) {
    sceneEffectList_[i]->updateInView();
  }
}

void ThingContainer::standOnGround() {
  the<ThingUtil>().things().each([](int64_t, ThingPlayer& thing) { thing.standOnGround(); });
  for (const auto& effect : sceneEffectList_) effect->standOnGround();
}

void ThingContainer::sceneEffectClear() {
  sceneEffectIsInit_ = false;
  FrameTimerManager::frames().remove(Tick::to<&ThingContainer::sceneEffectTick>(this));
  for (const auto& effect : std::exchange(sceneEffectList_, {})) effect->Unload();
}

// ---- preloads

void ThingContainer::PreloadRes(Callback<void()> completeBack) {
  if (isPreloadComplete()) return completeBack();
  preloadCount = 0;
  completeBack_ = std::move(completeBack);
}

void ThingContainer::PreloadResComplete(LoadParam& param) {
  param.isPreload = true;
  param.PreloadLoad();
  PreloadResError();  // which counts what has ended, well or not
}

void ThingContainer::PreloadResError() {
  if (++preloadCount >= 0) std::exchange(completeBack_, nullptr)();
}

}  // namespace client
