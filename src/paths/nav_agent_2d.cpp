#include "paths/nav_agent_2d.h"

#include <algorithm>
#include <cmath>

#include "engine/log.h"
#include "engine/to_int.h"

namespace client {

using MathUtil::samePoint;

namespace {

int64_t stepCost(const Cell& cell, int side, const Cell& next, glm::vec2 end) {
  // The first step costs the distance from the end to the wall.
  if (cell.arrivalWall < 0) return toInt(std::abs(std::nearbyint(cell.side(side).SignedDistance(end))));
  return cell.cost + next.wallDistances[std::abs(side - cell.arrivalWall)];
}

struct WayPoint {
  glm::vec2 position;
  const Cell* cell;  // from which the path goes on
};

// The next turn: follows the walls that the path crosses for as long as one straight line can cross them all. That line
// has room between two corners, one at the A end of a wall and one at a B end.
WayPoint GetFurthestWayPoint(const WayPoint& from, glm::vec2 end) {
  if (!from.cell->parent) return {end, from.cell};
  auto side = [&](const WayPoint& corner, glm::vec2 point) {
    return Line2D{from.position, corner.position}.ClassifyPoint(point);
  };
  const Line2D exit = from.cell->side(from.cell->arrivalWall);
  WayPoint a{exit.pointA, from.cell}, b{exit.pointB, from.cell};
  for (const Cell* cell = from.cell->parent; cell; cell = cell->parent) {
    const Line2D wall = cell->parent ? cell->side(cell->arrivalWall) : Line2D{end, end};
    if (!samePoint(wall.pointA, a.position)) {
      if (side(b, wall.pointA) == PointClassification::RIGHT_SIDE) return b;
      if (side(a, wall.pointA) != PointClassification::LEFT_SIDE) a = {wall.pointA, cell};
    }
    if (!samePoint(wall.pointB, b.position)) {
      if (side(a, wall.pointB) == PointClassification::LEFT_SIDE) return a;
      if (side(b, wall.pointB) != PointClassification::RIGHT_SIDE) b = {wall.pointB, cell};
    }
  }
  return {end, from.cell};
}

std::vector<glm::vec2> GetPath(const Cell& startCell, glm::vec2 start, glm::vec2 end, size_t mostPoints) {
  std::vector<glm::vec2> path{start};
  for (WayPoint at{start, &startCell}; !samePoint(at.position, end);) {
    if (path.size() == mostPoints) {
      logError("the way from {}, {} to {}, {} turns without end: triangles of the map are linked or wound wrongly",
               start.x, start.y, end.x, end.y);
      return {};
    }
    at = GetFurthestWayPoint(at, end);
    path.push_back(at.position);
  }
  return path;
}

}  // namespace

NavAgent2D::NavAgent2D(const std::vector<NavTriangle>& triangles, glm::ivec2 mapSize) {
  cells_.reserve(triangles.size());
  for (const NavTriangle& triangle : triangles) cells_.emplace_back(triangle.corners);
  for (size_t i = 0; i < triangles.size(); ++i) {
    for (int side = 0; side < 3; ++side) {
      const int link = triangles[i].links[side];
      if (link >= 0 && size_t(link) < cells_.size()) cells_[i].links[side] = &cells_[link];
    }
  }
  divideIntoBlocks(mapSize);
}

void NavAgent2D::divideIntoBlocks(glm::ivec2 mapSize) {
  auto entries = [&] {
    double count = double(blockCount_.x) * blockCount_.y;
    for (const Cell& cell : cells_) {
      const glm::dvec2 across = blockAt(cell.maxPoint) - blockAt(cell.minPoint) + 1;
      count += across.x * across.y;
    }
    return count;
  };
  // Larger blocks find the same cells: a damaged file may tell of a map with too many small ones.
  for (blockSize_ = 5;; blockSize_ *= 2) {
    blockCount_ = mapSize / blockSize_ + 1;
    if (blockCount_ == glm::ivec2(1) || entries() < 100'000) break;
  }

  blocks_.resize(size_t(blockCount_.x) * blockCount_.y);
  for (Cell& cell : cells_) {
    const glm::ivec2 first = blockAt(cell.minPoint), last = blockAt(cell.maxPoint);
    for (int y = first.y; y <= last.y; ++y) {
      for (int x = first.x; x <= last.x; ++x) cellsIn({x, y}).push_back(&cell);
    }
  }
}

// Also for points beside the map: triangles may reach beyond its edge.
glm::ivec2 NavAgent2D::blockAt(glm::vec2 point) const {
  const glm::ivec2 block(toInt(point.x / blockSize_), toInt(point.y / blockSize_));
  return glm::clamp(block, glm::ivec2(0), blockCount_ - 1);
}

Cell* NavAgent2D::FindClosestCell(glm::vec2 point) {
  for (Cell* cell : cellsIn(blockAt(point))) {
    if (cell->IsPointIn(point)) return cell;
  }
  return nullptr;
}

std::vector<glm::vec2> NavAgent2D::FindPath(glm::vec2 start, glm::vec2 end) {
  Cell* startCell = FindClosestCell(start);
  Cell* endCell = FindClosestCell(end);
  if (!startCell || !endCell) {
    logInfo("no path");
    return {};
  }
  if (startCell == endCell) return {start, end};
  return BuildPath(*startCell, start, *endCell, end);
}

// Cheaper ways first. Among those of equal cost the nearer cell, but nearly equal distances are level.
int NavAgent2D::CellCompare(Cell* const& a, Cell* const& b) {
  if (a->cost != b->cost) return a->cost < b->cost ? -1 : 1;
  const float farther = a->distance - b->distance;
  return farther > 0.5f ? 1 : farther < -0.5f ? -1 : 0;
}

// Searches from the end to the start, so that the parents lead toward the end.
std::vector<glm::vec2> NavAgent2D::BuildPath(const Cell& startCell, glm::vec2 start, Cell& endCell, glm::vec2 end) {
  constexpr size_t mostClosed = 1'000'000;
  ++session_;
  openList_.Clear();
  endCell.join(session_, start);
  openList_.Put(&endCell);
  for (size_t closed = 1; openList_.count() > 0 && closed <= mostClosed; ++closed) {
    Cell& cell = *openList_.Pop();
    cell.open = false;
    if (cell.Equals(startCell)) return GetPath(cell, start, end, closed + 2);
    for (int side = 0; side < 3; ++side) {
      Cell* next = cell.links[side];
      if (!next) continue;
      const bool met = next->session == session_;
      if (met && !next->open) continue;
      const int64_t cost = stepCost(cell, side, *next, end);
      if (met && cost >= next->cost) continue;
      if (!met) next->join(session_, start);
      next->cost = cost;
      if (!met) openList_.Put(next);  // a cell that got cheaper keeps its place in the queue
      next->setParent(cell);
    }
  }
  return {};
}

}  // namespace client
