#pragma once
#include "engine/ui/controls/slider.h"

namespace engine {

// A slider whose foreground shows how much of the whole can be seen, and where that part lies.
class ScrollBar : public Slider {
 public:
  float barSize() const { return barSize_; }  // from 0 to 1
  void setBarSize(float size);

 protected:
  glm::vec2 drawnPart() const override;
  float valueAt(float place) const override;

 private:
  float barSize_ = 1;
};

void describe(Class<ScrollBar> c);

}  // namespace engine
