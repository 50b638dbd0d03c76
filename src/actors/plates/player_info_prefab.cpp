#include "actors/plates/player_info_prefab.h"

#include "engine/classes/class.h"
#include "engine/to_int.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/ui_create.h"

namespace client {

void PlayerInfoPrefab::build() {
  if (isLoadChild) return buildBar();
  auto spriteOf = [&](const char* name) { return node().child(name) ? node().child(name)->get<Sprite>() : nullptr; };
  playerBlood = spriteOf("playerBlood");
  playerEnergy = spriteOf("playerEnergy");
}

void PlayerInfoPrefab::buildBar() {
  auto add = [&](const char* name, const char* picture, glm::vec2 place, glm::ivec2 size, int depth) {
    Sprite& sprite =
        UICreate::createSlicedSprite(node(), picture, the<MyUISettings>().mainAtls.get(), place.x, place.y, 1, depth);
    sprite.node().name = name;
    sprite.setSize(size.x, size.y);
    return &sprite;
  };
  node().name = "PlayerInfoPrefab";
  add("bg", "ui_main_monsterbg", {112, -25}, {222, 40}, 0);
  add("bg1", "ui_main_monsterbg2", {9, -42}, {79, 73}, 2);
  playerBlood = add("playerBlood", "ui_main_playerblood", {41, -30}, {drawnBloodWidth, 15}, 1);
  playerBlood->setPivot(Pivot::topLeft);
  playerBlood->node().setPosition({41, -30, 0});
}

void PlayerInfoPrefab::SetMaxWidth(int blood, int energy) {
  bloodWidth = blood;
  energyWidth = energy;
}

void PlayerInfoPrefab::setValue(int value, int maxValue) {
  fill(playerBlood.get(), float(value), float(maxValue), bloodWidth);
}

void PlayerInfoPrefab::SetEnergy(int64_t mp, int64_t maxMp) {
  fill(playerEnergy.get(), float(mp), float(maxMp), energyWidth);
}

void PlayerInfoPrefab::fill(Sprite* bar, float value, float maxValue, int fullWidth) {
  if (!bar) return;
  const float share = value <= 0 ? 0 : value < maxValue ? value / maxValue : 1;
  currentExp = share * float(fullWidth);
  if (currentExp != 0) bar->setWidth(std::max(toInt(currentExp), minWidth));
  bar->node().setActive(currentExp != 0);
}

void PlayerInfoPrefab::forceUpdate() {
  if (playerBlood) playerBlood->setWidth(drawnBloodWidth);
  if (playerEnergy) playerEnergy->setSize(energyWidth, (playerBlood ? playerBlood : playerEnergy)->height());
}

void PlayerInfoPrefab::setPos(float x, float y, float z) { node().setPosition({x, y, z}); }

void describe(Class<PlayerInfoPrefab> c) {
  using Self = PlayerInfoPrefab;
  c.base<Component>()
      .method<&Self::SetMaxWidth>("SetMaxWidth")
      .method<&Self::setValue>("setValue")
      .method<&Self::SetEnergy>("SetEnergy")
      .method<&Self::forceUpdate>("forceUpdate")
      .method<&Self::setPos>("setPos")
      .field<&Self::isLoadChild>("isLoadChild")
      .field<&Self::playerBlood>("playerBlood")
      .field<&Self::playerEnergy>("playerEnergy")
      .field<&Self::bloodWidth>("bloodWidth")
      .field<&Self::energyWidth>("energyWidth")
      .field<&Self::minWidth>("minWidth")
      .field<&Self::currentExp>("currentExp");
}

}  // namespace client
