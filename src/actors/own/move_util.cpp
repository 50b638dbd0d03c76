#include "actors/own/move_util.h"

#include <glm/geometric.hpp>
#include <optional>

#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/scenes/node.h"
#include "paths/map_config.h"
#include "paths/map_data.h"
#include "paths/map_util.h"
#include "world/registry/thing_util.h"

namespace client::MoveUtil {

namespace {

// Where to look for a free place near the start: toward the end, in auto-battle to where the player's model looks.
std::optional<glm::vec2> searchDirection(glm::vec2 start, glm::vec2 end) {
  if (!the<GlobalVar>().hooking) return end - start;
  const RolePlayer* player = the<GlobalVar>().player.get();
  if (!player || !player->model()) return {};
  const glm::vec3 forward = player->model()->forward();
  return glm::vec2(forward.x, forward.z);
}

}  // namespace

std::vector<glm::vec2> gotoPoint(glm::vec2 stPoint, glm::vec2 etPoint, bool isRole, bool isCheckNull) {
  if (stPoint == etPoint) return {etPoint};
  const glm::vec2 cell{the<MapConfig>().cellWidth, the<MapConfig>().cellHeight};
  const std::optional<glm::vec2> direction = searchDirection(stPoint, etPoint);
  if (isRole) the<GlobalVar>().isMoveBorder = false;

  glm::vec2 start = stPoint;
  const bool startBlocked = isRole && MapUtil::isBlocked(stPoint);
  if (startBlocked && direction) start = MapUtil::getNearestWalkStartPoint(stPoint, *direction, 3, cell.x);

  glm::vec2 end = etPoint;
  const bool endBlocked = MapUtil::isBlocked(etPoint);
  if (endBlocked) {
    const glm::vec2 way = stPoint - etPoint;
    const bool close = glm::dot(way, way) < cell.x * cell.y;
    if (isRole && close) the<GlobalVar>().isMoveBorder = true;
    end = close ? MapUtil::getNearestPoint(stPoint, etPoint) : MapUtil::getNearestPixPoint(start, etPoint);
  }

  std::vector<glm::vec2> path = getPath(start, end);
  if (!path.empty()) {
    if (start != stPoint) path.insert(path.begin(), stPoint);
    return calcPath(path);
  }
  if (!isCheckNull || startBlocked || endBlocked || !direction) return {};
  return gotoPoint(MapUtil::getNearestWalkStartPoint(stPoint, *direction, 1, cell.x * 1.45f), etPoint, false, false);
}

std::vector<glm::vec2> getPath(glm::vec2 startPoint, glm::vec2 endPoint) {
  std::optional<NavAgent2D>& nav = the<MapData>().nav;
  return nav ? nav->FindPath(startPoint, endPoint) : std::vector<glm::vec2>();
}

std::vector<glm::vec2> calcPath(const std::vector<glm::vec2>& paths) {
  if (paths.empty()) return {};
  constexpr float mostCells = 50'000;  // more than any map is wide
  const float cellWidth = the<MapConfig>().cellWidth;
  std::vector<glm::vec2> steps;
  for (size_t i = 0; i + 1 < paths.size(); ++i) {
    const glm::vec2 leg = paths[i + 1] - paths[i];
    const float cells = glm::length(leg) / cellWidth;
    if (cells > mostCells) return {};  // a damaged map: its triangles lead far away
    steps.push_back(paths[i]);
    // A rest that comes from rounding makes no step: it would turn the player to a random side.
    for (int step = 1; step < cells - 0.001f; ++step) steps.push_back(paths[i] + leg / cells * float(step));
  }
  if (steps.empty() || steps.back() != paths.back()) steps.push_back(paths.back());
  return steps;
}

bool canMove() {
  const RolePlayer* player = the<GlobalVar>().player.get();
  return player && player->CanMove() && !the<GlobalVar>().isMovingCam && !the<ThingUtil>().isWatchStatue;
}

bool canSteer() { return canMove() && !the<GlobalVar>().isDramaing; }

}  // namespace client::MoveUtil
