#pragma once
#include <array>
#include <string>
#include <vector>

namespace sample {

// A map as a picture: one text per row of the grid, one character per cell. "." is free ground, "#" is blocked, and a
// digit stands for itself (7 is water, 8 a safe area).
using MapPicture = std::vector<std::string>;

constexpr int cellPixels = 60;  // 2 world units

// The walkable triangles of a picture, two in each free cell.
struct MapTriangle {
  std::array<std::array<int, 2>, 3> corners;  // in pixels
  std::array<int, 3> links;                   // the neighbour behind each side, -1 for none
};
std::vector<MapTriangle> triangles(const MapPicture& picture);

// The map file (.mpt) of a picture.
std::string mapFile(const MapPicture& picture);

// Large maps of size × size cells, the same ones every time.
MapPicture openField(int size);  // with a few rocks
MapPicture rooms(int size);      // with two doors each
MapPicture maze(int size);       // with one way between any two places

}  // namespace sample
