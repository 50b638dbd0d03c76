#include "engine/ui/controls/progress_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/picture.h"
#include "engine/values/value_forms.h"

namespace engine {

float ProgressBar::value() const {
  return steps > 1 ? std::round(value_ * float(steps - 1)) / float(steps - 1) : value_;
}

void ProgressBar::setValue(float value) {
  float before = this->value();
  value_ = std::isnan(value) ? 0 : std::clamp(value, 0.0f, 1.0f);
  if (before == this->value()) return;
  show();
  onChange.call("A changed value");
}

void ProgressBar::setAlpha(float alpha) {
  for (Ref<Widget>& widget : {std::ref(background), std::ref(foreground)}) {
    if (widget) widget->setAlpha(alpha);
  }
}

void ProgressBar::show() {
  if (!foreground) return;
  glm::vec2 part = drawnPart();
  if (isReversed()) part = glm::vec2(1 - part.y, 1 - part.x);
  auto* picture = dynamic_cast<Picture*>(foreground.get());
  if (picture && picture->type == Picture::Type::filled) {
    picture->fillAmount = part.y - part.x;
  } else {
    foreground->drawnArea = isVertical() ? glm::vec4(0, part.x, 1, part.y) : glm::vec4(part.x, 0, part.y, 1);
  }
  if (!thumb) return;
  float end = isReversed() ? part.x : part.y;
  glm::vec2 place = isVertical() ? glm::vec2(0.5f, end) : glm::vec2(end, 0.5f);
  glm::vec2 size(foreground->width(), foreground->height());
  thumb->setWorldPosition(foreground->node().toWorld({foreground->lowerLeft() + place * size, 0}));
}

void describe(Class<ProgressBar> c) {
  c.base<Component>()
      .field<&ProgressBar::background>("background")
      .field<&ProgressBar::foreground>("foreground")
      .field<&ProgressBar::thumb>("thumb")
      .field<&ProgressBar::direction>("direction")
      .field<&ProgressBar::steps>("steps")
      .property<&ProgressBar::value, &ProgressBar::setValue>("value")
      .method<&ProgressBar::setAlpha>("setAlpha")
      .enumeration<ProgressBar::Direction>("Direction");
  describeEvent<&ProgressBar::onChange>(c, "onChange");
}

}  // namespace engine
