/*
 * Turns a map picture into the bytes of a map file, and draws large pictures to use as input. Free
 * cells become pairs of linked triangles, and mapFile writes a header, the cell flags, the corners
 * and then the links. A link is an index into the list of triangles, so their order must be the
 * same in all of these. The generators start from fixed seeds.
 */
#include "map_file.h"

#include <algorithm>
#include <random>

namespace sample {

namespace {
// Flags above 4 count as walkable below, so the digits 5 to 9 are free ground and 0 to 4 are
// blocked. Other characters have no meaning here.
int flag(char cell) { return cell == '#' ? 0 : cell == '.' ? 5 : cell - '0'; }

// Big-endian.
void append(std::string& file, int64_t number, int bytes) {
  while (bytes-- > 0) file += char(number >> 8 * bytes);
}
}  // namespace

// Works in two passes, because a cell links to cells after it, whose numbers must be known by
// then.
std::vector<MapTriangle> triangles(const MapPicture& picture) {
  // Each cell is cut from its first corner to the opposite one: triangle 0 lies toward the previous row and the next
  // column, triangle 1 toward the next row and the previous column.
  std::vector<std::vector<int>> first(picture.size());
  int count = 0;
  for (size_t y = 0; y < picture.size(); ++y) {
    for (char cell : picture[y]) {
      // The index of the cell's first triangle, or -1 for a blocked cell: ".#." gives 0, -1, 2.
      first[y].push_back(flag(cell) > 4 ? count : -1);
      if (flag(cell) > 4) count += 2;
    }
  }
  auto link = [&](size_t x, size_t y, int which) {  // beyond the first row or column the numbers wrap around
    return y < first.size() && x < first[y].size() && first[y][x] >= 0 ? first[y][x] + which : -1;
  };
  std::vector<MapTriangle> all;
  for (size_t y = 0; y < picture.size(); ++y) {
    for (size_t x = 0; x < picture[y].size(); ++x) {
      if (first[y][x] < 0) continue;
      const int left = int(x) * cellPixels, top = int(y) * cellPixels;
      const int right = left + cellPixels, bottom = top + cellPixels;
      // The links follow the sides between the corners: top, right, diagonal. For ".." triangle 0
      // gets -1, 3, 1. The pair must be added in this order to match the numbers given above.
      all.push_back(
          {{{{left, top}, {right, top}, {right, bottom}}}, {link(x, y - 1, 1), link(x + 1, y, 1), link(x, y, 1)}});
      // Here the sides are diagonal, bottom, left. For ".." triangle 3 gets 2, -1, 0.
      all.push_back(
          {{{{left, top}, {right, bottom}, {left, bottom}}}, {link(x, y, 0), link(x, y + 1, 0), link(x - 1, y, 0)}});
    }
  }
  return all;
}

std::string mapFile(const MapPicture& picture) {
  std::string file;
  // The width is taken from the first row, so all rows must be equally long. An empty picture
  // throws here.
  const int columns = int(picture.at(0).size()), rows = int(picture.size());
  // Two bytes hold at most 65,535, so with 60 pixels to a cell a side can have no more than 1,092
  // cells.
  for (int number : {cellPixels, cellPixels, columns, rows, columns * cellPixels, rows * cellPixels, 0}) {
    append(file, number, 2);
  }
  file.append(40, '\0');
  for (const std::string& row : picture) {
    for (char cell : row) file += char(flag(cell));
  }
  const std::vector<MapTriangle> all = triangles(picture);
  append(file, int64_t(all.size()), 4);
  for (const MapTriangle& triangle : all) {
    for (const auto& corner : triangle.corners) append(file, corner[0], 4), append(file, corner[1], 4);
  }
  append(file, 0, 4);
  for (const MapTriangle& triangle : all) {
    // A link of -1 is written as four bytes of 0xFF.
    for (int link : triangle.links) append(file, link, 4);
  }
  return file;
}

MapPicture openField(int size) {
  MapPicture field(size, std::string(size, '.'));
  std::mt19937 random(1);
  // Rocks may fall on the same cell, so a field of 100 × 100 has at most 250.
  for (int rock = 0; rock < size * size / 40; ++rock) field[random() % size][random() % size] = '#';
  return field;
}

MapPicture rooms(int size) {
  constexpr int room = 8;  // with its walls toward the next two
  MapPicture house(size, std::string(size, '.'));
  std::mt19937 random(2);
  // Walls stand at 7, 15, 23 and so on, with seven free cells between them.
  for (int wall = room - 1; wall < size; wall += room) {
    for (int i = 0; i < size; ++i) house[wall][i] = house[i][wall] = '#';
  }
  for (int wall = room - 1; wall < size; wall += room) {
    for (int next = 0; next + room <= size; next += room) {
      // The offset is 0 to 6, so a door never falls on the crossing wall at 7. A last stretch
      // shorter than eight gets none.
      const int door = next + int(random() % (room - 1));
      house[wall][door] = house[door][wall] = '.';
    }
  }
  return house;
}

MapPicture maze(int size) {
  MapPicture walls(size, std::string(size, '#'));
  std::mt19937 random(3);
  // The cells from the start to the current one. A list instead of recursion, so a long way cannot
  // exhaust the call stack.
  std::vector<std::array<int, 2>> way{{1, 1}};
  walls[1][1] = '.';
  while (!way.empty()) {
    std::array<std::array<int, 2>, 4> steps{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};
    std::shuffle(steps.begin(), steps.end(), random);
    const auto [x, y] = way.back();
    const auto step = std::find_if(steps.begin(), steps.end(), [&, x = x, y = y](auto& step) {
      const int toX = x + 2 * step[0], toY = y + 2 * step[1];
      // Goes two cells at a time and keeps the outer border closed. A target that is still wall
      // has not been visited, which is why no second way to it arises.
      return toX > 0 && toY > 0 && toX < size - 1 && toY < size - 1 && walls[toY][toX] == '#';
    });
    // A dead end: go back one cell and try its other sides. The maze is done when even the start
    // has none left.
    if (step == steps.end()) {
      way.pop_back();
      continue;
    }
    // Opens the wall between, then the target: from (1, 1) to the right that is (2, 1) and (3, 1).
    walls[y + (*step)[1]][x + (*step)[0]] = '.';
    way.push_back({x + 2 * (*step)[0], y + 2 * (*step)[1]});
    walls[way.back()[1]][way.back()[0]] = '.';
  }
  return walls;
}

}  // namespace sample
