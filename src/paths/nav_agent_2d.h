#pragma once
#include <vector>

#include "paths/cell.h"
#include "paths/heap.h"

namespace client {

// One triangle of a map file, see Cell.
struct NavTriangle {
  std::array<glm::vec2, 3> corners;
  std::array<int, 3> links;  // the neighbours' places in the file; any other number: no neighbour
};

// Finds paths over the triangles on which one can walk. The server checks a path's steps: its corners must be exactly
// those that this search finds, even where a shorter way exists.
class NavAgent2D {
 public:
  NavAgent2D(const std::vector<NavTriangle>& triangles, glm::ivec2 mapSize);
  NavAgent2D(NavAgent2D&&) = default;  // the cells point at each other
  NavAgent2D& operator=(NavAgent2D&&) = default;

  // The start, the corners at which the path turns, and the end. Empty when there is no path.
  std::vector<glm::vec2> FindPath(glm::vec2 start, glm::vec2 end);

 private:
  static int CellCompare(Cell* const& a, Cell* const& b);
  void divideIntoBlocks(glm::ivec2 mapSize);
  glm::ivec2 blockAt(glm::vec2 point) const;
  std::vector<Cell*>& cellsIn(glm::ivec2 block) { return blocks_[size_t(block.y) * blockCount_.x + block.x]; }
  Cell* FindClosestCell(glm::vec2 point);
  std::vector<glm::vec2> BuildPath(const Cell& startCell, glm::vec2 start, Cell& endCell, glm::vec2 end);

  std::vector<Cell> cells_;
  std::vector<std::vector<Cell*>> blocks_;  // the cells that reach into each square of the map, in the file's order
  glm::ivec2 blockCount_;                   // across and down
  int blockSize_;

  Heap<Cell*, CellCompare> openList_;
  uint32_t session_ = 0;
};

}  // namespace client
