#include "world/hud/min_map_point.h"

#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "core/log_once.h"
#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/scenes/node_copy.h"
#include "engine/scenes/rotation.h"
#include "engine/texts/filled.h"
#include "engine/texts/number_text.h"
#include "engine/to_int.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/ui/widgets/texture_picture.h"
#include "paths/map_config.h"
#include "records/things/thing_data.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

using MiniMaps = std::vector<Ref<MinMapPoint>>;

// By value: the function may replace itself.
Value askAboutIcon(std::shared_ptr<Function> function, const Value::List& arguments) {
  Value::List results;
  if (function) guarded("A function of the mini-map", [&] { results = function->call(arguments); });
  return results.empty() ? Value() : results.front();
}

}  // namespace

// In a hidden window this comes only when it is shown: what the scripts have set until then stays.
void MinMapPoint::onCreate() {
  the<MiniMaps>().emplace_back(this);
  if (!isShowIconFun) isShowIconFun = the<LuaManager>().GetLuaFunction("MapManager.IsShowModelIcon");
  if (!setIconNameFun) setIconNameFun = the<LuaManager>().GetLuaFunction("MapManager.SetMapIcon");
  if (!iconPrefab) iconPrefab = node().child("Icon");
  if (Node* coordinate = node().child("Coordinate"); coordinate && !playerPosLbl)
    playerPosLbl = coordinate->get<Label>();
  if (Node* picture = node().child("MiNiMapTex"); picture && !miniMapTex_) SetMapTex(*picture, true);
}

void MinMapPoint::onDestroy() {
  std::erase_if(the<MiniMaps>(), [this](const auto& map) { return !map || map == this; });
}

void MinMapPoint::IsActive(bool isActive) {
  const auto refresh = Callback<void()>::to<&MinMapPoint::MapMove>(this);
  isActive ? callLater(refresh, 0.2, 0.1) : cancelCall(refresh);
}

// ---- the picture

void MinMapPoint::SetMapTex(Node& picture, bool moveMapTex) {
  if (!iconRoot) iconRoot = &picture;
  if (moveMapTex) miniMapTran_ = &picture;
  miniMapTex_ = picture.get<TexturePicture>();
  if (const auto* panel = node().get<Panel>()) halfPanel_ = glm::vec2(panel->clipRegion.z, panel->clipRegion.w) / 2.0f;
  RefreshMap();
  IsActive(true);
  MapMove();
}

void MinMapPoint::RefreshMap() {
  if (!miniMapTex_) return;
  const glm::vec2 picture(miniMapTex_->width(), miniMapTex_->height());
  const glm::vec2 map(the<MapConfig>().width, the<MapConfig>().height);
  const auto* panel = node().get<Panel>();
  isInPanel_ = panel && picture.x <= panel->clipRegion.z + 2 && picture.y <= panel->clipRegion.w + 2;
  if (isInPanel_ && miniMapTran_) miniMapTran_->setPosition({0, 0, 0});
  halfPicture_ = picture / 2.0f;
  mapScale_ = map.x > 0 && map.y > 0 ? picture / map : glm::vec2(0);
}

bool MinMapPoint::hasScale() {
  if (mapScale_.x == 0) RefreshMap();
  return mapScale_.x != 0;
}

void MinMapPoint::MapMove() {
  const RolePlayer* player = the<GlobalVar>().player.get();
  if (!player || !player->avatar()) return;
  const glm::vec2 point = player->getCurrPos();
  if (playerPosLbl) {
    playerPosLbl->setText(filled(playerPosStrFormat, {std::to_string(toInt(point.x)), std::to_string(toInt(point.y))}));
  }
  if (!hasScale()) return;
  if (miniMapTran_ && !isInPanel_) scrollTo(point);
  MinMapSpot();
}

// Into the panel's middle, but not beyond the picture's left and top edges.
void MinMapPoint::scrollTo(glm::vec2 point) {
  const glm::vec2 offset = glm::max(point * mapScale_, halfPanel_) - halfPicture_;
  miniMapTran_->setPosition({-offset.x, offset.y, 0});
}

// ---- the icons

void MinMapPoint::MinMapSpot() {
  if (!hasScale()) return;
  const ThingMap& things = the<ThingUtil>().things();
  std::erase_if(thingPool_, [&](const auto& shown) {
    const ThingPlayer* thing = things.find(shown.first);
    if (shown.second && thing && (thing->avatar() || isShowIfAvatarNull)) return false;
    Store(shown.second);
    return true;
  });
  things.each([&](int64_t id, ThingPlayer& thing) {
    if (!ended() && (thing.avatar() || isShowIfAvatarNull)) showIcon(id, thing);
  });
}

void MinMapPoint::showIcon(int64_t id, ThingPlayer& thing) {
  const auto shown = thingPool_.find(id);
  Sprite* icon = shown == thingPool_.end() ? GetIcon(id, thing) : shown->second.get();
  if (!icon) return;
  const glm::vec2 place = thing.currentPoint() * mapScale_ - halfPicture_;
  icon->node().setPosition({place.x, -place.y, 0});
  if (thing.data()->kind == AnKind::PLAYER) icon->node().setWorldRotation(rotationBy({0, 0, -36 - thing.direction()}));
}

// None when the scripts don't want one.
Sprite* MinMapPoint::GetIcon(int64_t id, ThingPlayer& thing) {
  if (!askAboutIcon(isShowIconFun, {thing.data(), mapViewType}).toFlag().value_or(false)) return nullptr;
  const Ref<Sprite> icon = spareIcon();
  if (!icon) return nullptr;
  Store(std::exchange(thingPool_[id], icon));  // a script may have refreshed the map meanwhile
  icon->node().name = std::to_string(id);
  icon->node().setAngles({0, 0, 0});
  icon->node().setActive(true);
  askAboutIcon(setIconNameFun, {icon, thing.data(), mapViewType});
  return icon.get();
}

Sprite* MinMapPoint::spareIcon() {
  std::erase(pool_, nullptr);
  if (!pool_.empty()) {
    Sprite* spare = pool_.front().get();
    pool_.erase(pool_.begin());
    return spare;
  }
  if (!iconRoot || !iconPrefab || !iconPrefab->get<Sprite>()) {
    logErrorOnce("A mini-map needs a node for its icons, and a sprite as their template");
    return nullptr;
  }
  Node& made = copyOf(*iconPrefab, iconRoot.get());
  made.layer = iconRoot->layer;
  made.setScale(glm::vec3(1));
  const Ref<Sprite> icon = made.get<Sprite>();
  askAboutIcon(onCreateIconFun, {icon});
  return icon.get();
}

void MinMapPoint::Store(const Ref<Sprite>& icon) {
  if (!icon) return;
  pool_.push_back(icon);
  icon->node().setActive(false);
}

void MinMapPoint::RefreshIcon(const std::string& modelID) {
  const auto id = numberIn<int64_t>(modelID);
  const auto shown = id ? thingPool_.find(*id) : thingPool_.end();
  if (shown == thingPool_.end() || !shown->second) return;
  if (const ThingPlayer* thing = the<ThingUtil>().getThingById(*id)) {
    askAboutIcon(setIconNameFun, {shown->second, thing->data()});
  }
}

void MinMapPoint::RefreshAllIcon(const std::string& modelID) {
  for (const auto& map : MiniMaps(the<MiniMaps>())) {
    if (map) map->RefreshIcon(modelID);
  }
}

void describe(Class<MinMapPoint> c) {
  using Self = MinMapPoint;
  c.base<Component>()
      .method<&Self::SetMapTex>("SetMapTex")
      .method<&Self::IsActive>("IsActive")
      .classMethod<&Self::RefreshAllIcon>("RefreshAllIcon")
      .method<&Self::RefreshIcon>("RefreshIcon")
      .method<&Self::RefreshMap>("RefreshMap")
      .method<&Self::MapMove>("MapMove")
      .method<&Self::MinMapSpot>("MinMapSpot")
      .field<&Self::mapViewType>("mapViewType")
      .field<&Self::iconRoot>("iconRoot")
      .field<&Self::iconPrefab>("iconPrefab")
      .field<&Self::playerPosLbl>("playerPosLbl")
      .field<&Self::playerPosStrFormat>("playerPosStrFormat")
      .field<&Self::isShowIfAvatarNull>("isShowIfAvatarNull")
      .field<&Self::onCreateIconFun>("onCreateIconFun")
      .field<&Self::isShowIconFun>("isShowIconFun")
      .field<&Self::setIconNameFun>("setIconNameFun");
}

}  // namespace client
