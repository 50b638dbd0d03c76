#pragma once
#include "engine/callbacks.h"
#include "engine/scenes/component.h"
#include "engine/ui/widgets/widget.h"

namespace engine {

// Shows a value from 0 to 1 as the drawn part of its foreground.
class ProgressBar : public Component {
 public:
  enum class Direction { leftToRight, rightToLeft, bottomToTop, topToBottom };

  Ref<Widget> background, foreground;
  Ref<Node> thumb;  // stands where the drawn part ends
  Direction direction = Direction::leftToRight;
  int steps = 0;  // how many values there are; 0 for any
  Callbacks<> onChange;

  float value() const;
  void setValue(float value);
  void setAlpha(float alpha);

  void onStart() override { show(); }

 protected:
  // The part of the foreground that is drawn: its two ends along the direction, from 0 to 1.
  virtual glm::vec2 drawnPart() const { return {0, value()}; }
  void show();
  bool isVertical() const { return direction >= Direction::bottomToTop; }
  bool isReversed() const { return direction == Direction::rightToLeft || direction == Direction::topToBottom; }

 private:
  float value_ = 1;
};

void describe(Class<ProgressBar> c);

}  // namespace engine
