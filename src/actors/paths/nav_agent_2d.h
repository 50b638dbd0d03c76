#pragma once
#include <vector>

#include "actors/paths/cell.h"
#include "actors/paths/heap.h"

namespace client {

// One triangle of a map file, see Cell.
struct NavTriangle {
  std::array<glm::vec2, 3> corners;
  std::array<int, 3> links;  // the places of its neighbours in the file; any other number: none
};

// Finds paths over the triangles on which one can walk. The server checks the steps: the corners are those that these
// rules give, to the letter, and not those of the shortest way.
class NavAgent2D {
 public:
  NavAgent2D(const std::vector<NavTriangle>& triangles, int mapWidth, int mapHeight);
  NavAgent2D(NavAgent2D&&) = default;  // the cells point at each other
  NavAgent2D& operator=(NavAgent2D&&) = default;

  // The start, the corners at which the path turns, and the end. Empty when there is no path.
  std::vector<glm::vec2> FindPath(glm::vec2 start, glm::vec2 end);

 private:
  struct WayPoint {
    glm::vec2 position;
    const Cell* cell;  // the path goes on from here
  };
  static int CellCompare(Cell* const& a, Cell* const& b);

  void divide(int mapWidth, int mapHeight);
  int column(float x) const;
  int row(float y) const;
  Cell* FindClosestCell(glm::vec2 point);

  std::vector<glm::vec2> BuildPath(const Cell& startCell, glm::vec2 start, Cell& endCell, glm::vec2 end);
  static int64_t stepCost(const Cell& cell, int side, const Cell& next, glm::vec2 end);
  std::vector<glm::vec2> GetPath(const Cell& startCell, glm::vec2 start, glm::vec2 end, size_t most) const;
  static WayPoint GetFurthestWayPoint(const WayPoint& from, glm::vec2 end);

  std::vector<Cell> cells_;
  // The cells that reach into each square block of the map, in the file's order.
  std::vector<std::vector<Cell*>> blocks_;
  int blockSize_ = 5, blockColumns_ = 1, blockRows_ = 1;

  Heap<Cell*, CellCompare> openList_;
  uint32_t session_ = 0;
};

}  // namespace client
