#pragma once
#include <vector>

#include "engine/ui/widgets/panel.h"

namespace engine {

// All panels that are on. At the end of each frame it puts them and their widgets in the order in which a screen would
// show them, and gives them their render queues.
class Canvas {
 public:
  void draw();  // the main loop's last step before the frame ends

 private:
  friend class Panel;
  void add(Panel& panel) { panels_.push_back(&panel); }
  void remove(Panel& panel) { std::erase(panels_, &panel); }

  std::vector<Panel*> panels_;
};

}  // namespace engine
