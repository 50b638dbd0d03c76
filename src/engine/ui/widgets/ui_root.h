#pragma once
#include <glm/vec2.hpp>

#include "engine/scenes/component.h"

namespace engine {

class Node;

// The top of a user interface. It scales its node so that the interface's camera, which sees a height of 2 in the
// world, sees `activeHeight` UI pixels.
class UiRoot : public Component {
 public:
  enum class Scaling { fixedHeight, flexible };  // always the manual height, or the screen's own within limits

  Scaling scaling = Scaling::fixedHeight;
  int manualWidth = 1136;
  int manualHeight = 640;
  int minimumHeight = 320;
  int maximumHeight = 1536;

  int activeHeight() const;  // of the screen, in UI pixels
  // The screen that a node lies on, in UI pixels; in its own pixels when there is no root above.
  static glm::vec2 screenSize(const Node& node);
  static float pixelSize(const Node& node);  // of a pixel of the screen, in UI pixels

  void onEnable() override { fit(); }
  void onFrame() override { fit(); }

 private:
  void fit();
};

void describe(Class<UiRoot> c);

}  // namespace engine
