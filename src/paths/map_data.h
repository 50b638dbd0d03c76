#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/objects/services.h"
#include "paths/nav_agent_2d.h"

namespace client {

// A map file: a grid that tells on which cells one can walk, and the triangles over which paths are found. The current
// map is the<MapData>().
class MapData {
 public:
  static MapData read(std::string_view file, bool withTriangles = true);  // throws when the file is damaged
  // A map read without triangles keeps those of the last map, and leaves the sizes in MapConfig as they are.
  static void makeCurrent(MapData map);
  static void readAsCurrent(std::string_view bytes, int mapId);  // throws like `read`, and then changes nothing

  int getFlag(int px, int py) const;  // -1 outside the grid
  bool isWalk(int px, int py) const;
  bool isWalk(glm::vec2 point) const;  // in cells of the current map's size

  int mapId = 0;  // of its scene; set by whoever reads the file
  int gridXNum = 0, gridYNum = 0;
  float cellWidth3D = 0, cellHeight3D = 0;  // of one cell, in world units
  int gridWidth3D = 0, gridHeight3D = 0;    // of the map, in world units
  int gridWidth2D = 0, gridHeight2D = 0;    // of the map, in the file's own units
  std::vector<uint8_t> gridData;            // row by row
  std::optional<NavAgent2D> nav;            // none when read without triangles
};

}  // namespace client
