#pragma once
#include <cstdint>
#include <glm/vec2.hpp>

namespace client {

// Steps over the cells of a grid along a straight line, from the first cell to the last. Where the line passes exactly
// between two cells it takes the one nearer to the last cell.
class LineGenerator {
 public:
  void start(glm::vec2 from, glm::vec2 to);  // the cells are the whole parts of the points
  // After `start`: leaves out the ends of the line that lie beyond a grid of this size. Some cells beside it may
  // remain.
  void clipTo(glm::ivec2 grid);
  bool hasNext() const { return done_ <= last_; }
  // Returns the present cell, then goes on by `dist` steps, rounded up.
  glm::ivec2 next(float dist = 1);
  int64_t count() const { return major_.length + 1; }  // of cells on the line

 private:
  struct Axis {
    Axis() = default;
    Axis(float from, float to);
    int64_t cell = 0, length = -1;
    int step = 1;
  };
  Axis major_, minor_;  // each step moves one cell along the major axis, the longer one
  bool majorIsX_ = true;
  int64_t done_ = 0, last_ = -1;  // steps
  int64_t error_ = 0;             // from 0 on the line is nearer to the next cell of the minor axis
};

}  // namespace client
