#include "paths/cell.h"

#include <algorithm>
#include <cmath>

#include "engine/to_int.h"

namespace client {

Cell::Cell(const std::array<glm::vec2, 3>& corners)
    : corners(corners),
      minPoint(glm::min(glm::min(corners[0], corners[1]), corners[2])),
      maxPoint(glm::max(glm::max(corners[0], corners[1]), corners[2])),
      center((corners[0] + corners[1] + corners[2]) / 3.0f) {
  auto midpoint = [&](int number) { return (side(number).pointA + side(number).pointB) * 0.5f; };
  for (int number = 0; number < 3; ++number) {
    const float distance = glm::distance(midpoint(number), midpoint((number + 1) % 3));
    wallDistances[number] = toInt(std::nearbyint(distance));
  }
}

bool Cell::IsPointIn(glm::vec2 point) const {
  if (point.x < minPoint.x || point.y < minPoint.y || point.x > maxPoint.x || point.y > maxPoint.y) return false;
  for (int number = 0; number < 3; ++number) {
    if (side(number).ClassifyPoint(point) == PointClassification::LEFT_SIDE) return false;
  }
  return true;
}

bool Cell::Equals(const Cell& other) const {
  for (int number = 0; number < 3; ++number) {
    const Line2D mine = side(number);
    if (!mine.Equals(other.side(0)) && !mine.Equals(other.side(1)) && !mine.Equals(other.side(2))) return false;
  }
  return true;
}

void Cell::join(uint32_t newSession, glm::vec2 start) {
  session = newSession;
  open = true;
  parent = nullptr;
  arrivalWall = -1;
  cost = 0;
  distance = std::abs(start.x - center.x) + std::abs(start.y - center.y);
}

void Cell::setParent(const Cell& neighbour) {
  const auto link = std::find(links.begin(), links.end(), &neighbour);
  if (link != links.end()) arrivalWall = int(link - links.begin());
  // A map may link the neighbour to this cell, but not this cell to the neighbour. There is no side to cross
  // then, and the path goes straight from here to its end.
  parent = arrivalWall < 0 ? nullptr : &neighbour;
}

}  // namespace client
