/*
 * Walks a line through grid cells in whole numbers, by Bresenham's method. `start` sets up both
 * axes, `clipTo` may then jump ahead to the grid, and `next` moves on while `hasNext` holds.
 */
#include "paths/line_generator.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/to_int.h"

namespace client {

LineGenerator::Axis::Axis(float from, float to) : cell(toInt(from)) {
  const int64_t way = toInt(to) - cell;
  length = std::abs(way);
  step = way > 0 ? 1 : -1;
}

void LineGenerator::start(glm::vec2 from, glm::vec2 to) {
  major_ = Axis(from.x, to.x);
  minor_ = Axis(from.y, to.y);
  majorIsX_ = major_.length >= minor_.length;
  if (!majorIsX_) std::swap(major_, minor_);
  done_ = 0;
  last_ = major_.length;
  error_ = 2 * minor_.length - major_.length;
}

void LineGenerator::clipTo(glm::ivec2 grid) {
  const int64_t farEdge = (majorIsX_ ? grid.x : grid.y) - 1;
  const int64_t entry = major_.step > 0 ? -major_.cell : major_.cell - farEdge;  // steps from the start
  last_ = std::min(last_, entry + farEdge);
  if (entry <= 0) return;
  done_ = entry;
  // Also keeps a line of a single cell, whose length is 0, from the divisions below.
  if (!hasNext()) return;
  // Does `entry` steps at once. From (-2, 0) to (4, 3) the entry is 2 and the drift 6 * 2 + 6 =
  // 18: 18 / 12 moves the minor axis by 1, and the error is 18 % 12 - 6 = 0, as after two single
  // steps.
  const __int128 drift = __int128(2 * minor_.length) * entry + major_.length;  // may need 66 bits
  major_.cell += major_.step * entry;
  minor_.cell += minor_.step * int64_t(drift / (2 * major_.length));
  error_ = int64_t(drift % (2 * major_.length)) + 2 * (minor_.length - major_.length);
}

glm::ivec2 LineGenerator::next(float dist) {
  const glm::ivec2 cell = majorIsX_ ? glm::ivec2(major_.cell, minor_.cell) : glm::ivec2(minor_.cell, major_.cell);
  // Counting past the length makes `hasNext` false after the last cell.
  if (done_ == major_.length) {
    ++done_;
    return cell;
  }
  for (float walked = 0; walked < dist && done_ < major_.length; ++walked) {
    if (error_ >= 0) {
      minor_.cell += minor_.step;
      error_ -= 2 * major_.length;
    }
    major_.cell += major_.step;
    error_ += 2 * minor_.length;
    ++done_;
  }
  return cell;
}

}  // namespace client
