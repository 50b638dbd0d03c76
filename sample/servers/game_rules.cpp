/*
 * Loads scenes, monsters and player skills from the JSON tables and map files of a content folder,
 * and tells where in a scene one can stand or walk. The constructor fills the three maps by table
 * id. The check for a leg is built on the check for a point, and both read nothing but the map of
 * their scene.
 */
#include "sample/servers/game_rules.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "core/tables/cells.h"
#include "engine/files/files.h"

namespace client {
namespace {

glm::vec2 pointOfRow(const Json& row) { return {floatIn(row["posX"]), floatIn(row["posY"])}; }

std::vector<GameRules::Place> placesIn(const Json& list) {
  std::vector<GameRules::Place> places;
  for (const Json& row : list.items()) places.push_back({intIn(row["id"]), pointOfRow(row)});
  return places;
}

}  // namespace

GameRules::GameRules(const std::filesystem::path& content) {
  auto eachRow = [&](const char* file, auto take) {
    const Json table = Json::parse(readFile(content / "Lua/Config" / file));
    for (const auto& [id, row] : table.entries()) take(intIn(id), row);
  };
  eachRow("scene.json", [&](int id, const Json& row) {
    // The row names its map file without the ending: "meadow" is read from Mpt/meadow.mpt.
    scenes[id] = {.map = MapData::read(readFile(content / "Mpt" / (row["mpt"].toText() + ".mpt")), false),
                  .entrance = pointOfRow(row["relive"]),
                  .exits = placesIn(row["exits"]),
                  .monsters = placesIn(row["monsters"]),
                  .isDungeon = intIn(row["dungeon"]) == 1};
  });
  eachRow("robot.json", [&](int id, const Json& row) {
    monsters[id] = {intIn(row["life"]), intIn(row["skill"]), intIn(row["damage"]), intIn(row["drop"])};
  });
  eachRow("player_skill.json", [&](int id, const Json& row) {
    // The radius comes from the first entry of `detail` alone; distance and damage are the row's
    // own.
    skills[id] = {floatIn(row["distance"]), floatIn(row["detail"][0]["use_cond"]["radius"]), intIn(row["damage"])};
  });
}

// The shortest way around a rock touches its corners, so the rim of a blocked cell counts as free.
bool GameRules::Scene::isFree(glm::vec2 point) const {
  constexpr float rim = 0.1f;
  // Put as a negation so that NaN, for which each comparison is false, is refused here and never
  // converted to a cell number.
  if (!(point.x >= 0 && point.x <= float(map.gridWidth3D) && point.y >= 0 && point.y <= float(map.gridHeight3D))) {
    return false;
  }
  // Probes the four corners of a small square, and one walkable cell is enough. With cells 1 wide,
  // x = 4.95 in a blocked cell 4 is also tried as 5.05, in cell 5.
  for (float x : {point.x - rim, point.x + rim}) {
    for (float y : {point.y - rim, point.y + rim}) {
      if (map.isWalk(int(x / map.cellWidth3D), int(y / map.cellHeight3D))) return true;
    }
  }
  return false;
}

bool GameRules::Scene::isFree(glm::vec2 from, glm::vec2 to) const {
  constexpr float stride = 0.25f;
  if (!isFree(from) || !isFree(to)) return false;
  const float length = glm::distance(from, to);
  for (float gone = stride; gone < length; gone += stride) {
    if (!isFree(from + (to - from) * (gone / length))) return false;
  }
  return true;
}

}  // namespace client
