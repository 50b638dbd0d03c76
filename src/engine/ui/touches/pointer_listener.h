#pragma once
#include <glm/vec2.hpp>

namespace engine {

// A component that derives from this is told what fingers and the mouse do on its node. All components of the node are
// told, in the order in which they were added.
class PointerListener {
 public:
  virtual void onPress(bool /*down*/) {}
  virtual void onClick() {}  // pressed and released without a drag
  virtual void onHover(bool /*over*/) {}
  virtual void onDrag(glm::vec2 /*delta*/) {}  // pixels of the screen since the last frame
  virtual void onDragEnd() {}

 protected:
  ~PointerListener() = default;
};

}  // namespace engine
