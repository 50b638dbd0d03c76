#include "actors/layers/mount.h"

#include <algorithm>

#include "actors/player/user_player.h"
#include "core/tables/cells.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/values/json_value.h"
#include "records/role/mount_evolution_config.h"

namespace client {
namespace {

constexpr int mostStars = 9;

}  // namespace

Json Mount::row() const {
  const Json found = MountEvolutionConfig::getConfig()[modelName()];
  if (found.isNull()) logError("坐骑配置查找失败:{}", modelName());
  return found;
}

void Mount::OnLoad(TemplateAsset& asset) {
  stars_ = 0;
  ModelWidget::OnLoad(asset);
  if (!model()) return;
  if (const Json config = row(); !config.isNull()) titleHigh = floatIn(config["titleHigh"]);
}

void Mount::Unload() {
  if (const Ref<UserPlayer> player = std::exchange(rider, nullptr); player && model()) {
    const auto self = share(this);
    const Ref<Node> ridden = model();
    player->JumpDownMount(false);
    if (!ridden) return;
  }
  ModelWidget::Unload();
}

// ---- its stars

int Mount::GetStarLvl(const std::string& id, int lvl) {
  const Json shapes = MountEvolutionConfig::getConfig()["mount"];
  const auto ids = shapes["mountShapeID"].items();
  const auto place = std::ranges::find(ids, id, &Json::toText) - ids.begin();
  auto firstLevelAt = [&](int64_t index) { return intIn(entryIn(shapes["mountShapeLvl"], index)); };
  if (place < std::ssize(ids) && lvl <= firstLevelAt(place)) return 1;
  if (place + 1 < std::ssize(ids) && lvl >= firstLevelAt(place + 1)) return mostStars;
  return lvl % mostStars == 0 ? mostStars : lvl % mostStars;
}

void Mount::showLevel(int lvl) {
  if (!model() || (lvl <= 0 && stars_ == 0)) return;
  const Json config = row();
  if (config.isNull()) return;
  const int stars = lvl <= 0 ? 0 : GetStarLvl(modelName(), lvl);
  const Effects wanted = effectsOfStars(config, stars);
  for (const auto& [path, hangPoints] : effectsOfStars(config, std::exchange(stars_, stars))) {
    if (!wanted.contains(path)) UnloadEffect(path);
  }
  UpdateEffect(wanted, {});
}

Mount::Effects Mount::effectsOfStars(const Json& row, int stars) const {
  Effects effects;
  if (stars == 0 || TryGetEffectPath(row, "mountPoint", effects)) return effects;
  for (int star = 1; star <= stars; ++star) TryGetEffectPath(row, fmt::format("mountPoint{}", star), effects);
  return effects;
}

bool Mount::TryGetEffectPath(const Json& config, const std::string& filedName, Effects& effectInfoDic) const {
  const auto items = config[filedName].items();
  for (const Json& item : items) {
    const Json& where = entryIn(item, 0);
    HangPoints hangPoints;
    for (const Json& point : where.isList() ? where.items() : std::span(&where, 1))
      hangPoints.push_back(point.toText());
    effectInfoDic.try_emplace(fmt::format("zuoqi/{}/{}", modelName(), entryIn(item, 1).toText()), hangPoints);
  }
  return !items.empty();
}

void describe(Class<Mount> c) {
  c.base<ModelWidget>()
      .constructor<Callback<void()>>()
      .method<&Mount::showLevel>("UpdateEffect")
      .method<[](Mount& self, const Json& config, const std::string& filedName, ScriptTable& effectInfoDic) {
        Mount::Effects found;
        const bool hasAny = self.TryGetEffectPath(config, filedName, found);
        for (const auto& [path, hangPoints] : found) {
          if (effectInfoDic.get(path).isNone()) effectInfoDic.set(path, hangPoints);
        }
        return hasAny;
      }>("TryGetEffectPath")
      .field<&Mount::titleHigh>("titleHigh");
}

}  // namespace client
