/*
 * Reads a map file and answers which of its cells can be walked on. The file has a head of 54
 * bytes, a grid with one byte per cell and, if asked for, a section of triangles. The length of
 * each part is checked before it is read, since `Cursor` checks nothing. `makeCurrent` then puts
 * the map in the place of the one that the rest of the program asks.
 */
#include "paths/map_data.h"

#include <stdexcept>
#include <string>

#include "engine/to_int.h"
#include "paths/map_config.h"
#include "paths/map_node_type.h"
#include "paths/map_util.h"

namespace client {

namespace {

constexpr float pixelsPerUnit = 30;  // map pixels, in which files give the size of a cell

// Reads big-endian numbers one after the other. Whoever uses it has made sure that they are there.
class Cursor {
 public:
  explicit Cursor(std::string_view file) : at_(file.data()) {}
  // The cast brings back the sign: the bytes FF FE give 65534, which becomes -2.
  int int16() { return int16_t(next(2)); }
  int int32() { return int32_t(next(4)); }

 private:
  uint32_t next(int bytes) {
    uint32_t number = 0;
    while (bytes-- > 0) number = number << 8 | uint8_t(*at_++);
    return number;
  }
  const char* at_;
};

void refuseUnless(bool sound, const std::string& fault) {
  if (!sound) throw std::runtime_error("damaged map file: " + fault);
}

std::vector<NavTriangle> readTriangles(std::string_view section, const MapData& map) {
  refuseUnless(section.size() >= 4, "no triangle count");
  const int count = Cursor(section).int32();
  refuseUnless(count >= 0, "a negative triangle count");
  std::vector<NavTriangle> triangles;
  // Without triangles neither the rest of the section nor a scale is needed.
  if (count == 0) return triangles;

  // The count, the corners, four unused bytes, the links.
  constexpr size_t corners = 4, cornersSize = 24, linksSize = 12;
  // With 2 triangles the links begin at 4 + 48 + 4 = 56, and the section needs 80 bytes. This is
  // checked before the resize, so a damaged count can't ask for memory that the file doesn't
  // justify.
  const size_t links = corners + cornersSize * count + 4;
  refuseUnless(section.size() >= links + linksSize * count, "it ends within its triangles");
  refuseUnless(map.gridWidth2D != 0 && map.gridHeight2D != 0, "no scale for its triangles");
  // From the file's units to world units: if 3000 of them span 100 world units, 1500 becomes 50.
  const glm::vec2 scale = glm::vec2(map.gridWidth3D, map.gridHeight3D) / glm::vec2(map.gridWidth2D, map.gridHeight2D);

  triangles.resize(count);
  Cursor corner(section.substr(corners)), link(section.substr(links));
  for (NavTriangle& triangle : triangles) {
    for (glm::vec2& point : triangle.corners) {
      // x is read before y, as declarations go from left to right. Arguments of a single call
      // could be read in either order.
      const float x = float(corner.int32()), y = float(corner.int32());
      point = glm::vec2(x, y) * scale;
    }
    for (int& neighbour : triangle.links) neighbour = link.int32();
  }
  return triangles;
}

}  // namespace

MapData MapData::read(std::string_view file, bool withTriangles) {
  constexpr size_t headSize = 54;  // the numbers below, and some that nobody reads
  refuseUnless(file.size() >= headSize, "it ends within its head");
  Cursor head(file);
  const int cellWidth2D = head.int16(), cellHeight2D = head.int16();
  refuseUnless(cellWidth2D > 0 && cellHeight2D > 0, "cells without size");

  MapData map;
  map.gridXNum = head.int16();
  map.gridYNum = head.int16();
  map.gridWidth2D = head.int16();
  map.gridHeight2D = head.int16();
  map.cellWidth3D = float(cellWidth2D) / pixelsPerUnit;
  map.cellHeight3D = float(cellHeight2D) / pixelsPerUnit;
  // Cells of 45 pixels are 1.5 units wide, so 101 of them make 151.5, and the map's width is kept
  // as 151.
  map.gridWidth3D = toInt(float(map.gridXNum) * map.cellWidth3D);
  map.gridHeight3D = toInt(float(map.gridYNum) * map.cellHeight3D);

  // Must come before the cast to size_t, which would make a negative number huge.
  refuseUnless(map.gridXNum >= 0 && map.gridYNum >= 0, "a grid of negative size");
  const size_t gridSize = size_t(map.gridXNum) * map.gridYNum;
  refuseUnless(file.size() - headSize >= gridSize, "it ends within its grid");
  const std::string_view grid = file.substr(headSize, gridSize);
  map.gridData.assign(grid.begin(), grid.end());

  if (withTriangles) {
    map.nav.emplace(readTriangles(file.substr(headSize + gridSize), map),
                    glm::ivec2(map.gridWidth3D, map.gridHeight3D));
  }
  return map;
}

void MapData::readAsCurrent(std::string_view bytes, int mapId) {
  MapData map = read(bytes);
  map.mapId = mapId;
  makeCurrent(std::move(map));
}

void MapData::makeCurrent(MapData map) {
  MapData& current = the<MapData>();
  // True even for a map whose triangle count was 0, as long as the section was read.
  if (map.nav) {
    the<MapConfig>().updateMapData(map);
  } else {
    // Taken over first, because the assignment below replaces the whole current map.
    map.nav = std::move(current.nav);
  }
  current = std::move(map);
}

int MapData::getFlag(int px, int py) const {
  const bool inside = px >= 0 && px < gridXNum && py >= 0 && py < gridYNum;
  // In a grid 10 cells wide, cell (3, 2) is byte 23. The -1 lies below all walkable flags, so
  // `isWalk` is false outside the grid.
  return inside ? gridData[size_t(py) * gridXNum + px] : -1;
}

bool MapData::isWalk(int px, int py) const { return MapNodeType::isWalk(getFlag(px, py)); }

bool MapData::isWalk(glm::vec2 point) const {
  const glm::ivec2 cell = MapUtil::getCellPoint(point);
  return isWalk(cell.x, cell.y);
}

}  // namespace client
