#pragma once
#include <array>
#include <cstdint>

#include "paths/line_2d.h"

namespace client {

// A triangle of the navigation mesh, with what the present search knows about it. Its corners A, B and C are wound so
// that the inside lies to the right of side 0 (A to B), side 1 (B to C) and side 2 (C to A).
struct Cell {
  explicit Cell(const std::array<glm::vec2, 3>& corners);

  Line2D side(int number) const { return {corners[number], corners[(number + 1) % 3]}; }
  bool IsPointIn(glm::vec2 point) const;  // or close beside it
  bool Equals(const Cell& other) const;   // each of its sides is one of the other's

  std::array<glm::vec2, 3> corners;
  glm::vec2 minPoint, maxPoint, center;
  std::array<Cell*, 3> links{};      // the neighbour across each side
  std::array<int, 3> wallDistances;  // between the midpoints of sides 0 and 1, 1 and 2, 2 and 0

  // ---- of the search that came here last

  void join(uint32_t newSession, glm::vec2 start);
  // Notes the neighbour from which the search came, and the side that leads back to it.
  void setParent(const Cell& neighbour);

  uint32_t session = 0;
  bool open = false;
  const Cell* parent = nullptr;  // one step nearer to the path's end
  int arrivalWall = -1;          // the side across which `parent` lies
  int64_t cost = 0;              // of the way from here to the end
  float distance = 0;            // from the center to the start, along the axes
};

}  // namespace client
