#pragma once
#include <glm/vec2.hpp>
#include <map>
#include <optional>

#include "engine/frame/input.h"

namespace client {

class CameraViewHandle;

// Turns fingers on the map into pinches and tilts. It looks once in each fixed step, so it can miss the frame in which
// a touch began or ended.
class CameraTouches {
 public:
  void step(CameraViewHandle& view);

 private:
  struct Drag {
    int finger;
    glm::vec2 from;                        // where the drag is measured from
    float lastY;                           // the finger's, in the step before
    std::optional<glm::vec2> angles = {};  // the pitch and yaw at `from`, once the finger has come far enough to tilt
  };

  void sort(const std::vector<Touch>& touches);
  bool counts(const Touch& touch) const;
  bool pinch(CameraViewHandle& view, const Touch& first, const Touch& second);
  void drag(CameraViewHandle& view, const Touch& touch);
  void endDrag(CameraViewHandle& view);

  std::map<int, bool> beganOnMap_;        // by finger; a finger that was first seen moving is left out
  glm::vec2 pinched_[2]{{0, 0}, {0, 0}};  // the two fingers at the last step of a pinch
  std::optional<Drag> drag_;
};

}  // namespace client
