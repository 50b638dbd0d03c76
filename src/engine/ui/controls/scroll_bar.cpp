#include "engine/ui/controls/scroll_bar.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

void ScrollBar::setBarSize(float size) {
  barSize_ = std::clamp(size, 0.0f, 1.0f);
  show();
}

glm::vec2 ScrollBar::drawnPart() const {
  float begin = value() * (1 - barSize_);
  return {begin, begin + barSize_};
}

float ScrollBar::valueAt(float place) const { return barSize_ < 1 ? (place - barSize_ / 2) / (1 - barSize_) : 0; }

void describe(Class<ScrollBar> c) { c.base<Slider>().property<&ScrollBar::barSize, &ScrollBar::setBarSize>("barSize"); }

}  // namespace engine
