#include "engine/ui/motion/transition.h"

#include <cmath>

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/frame/time.h"
#include "engine/objects/services.h"
#include "engine/values/value_forms.h"

namespace engine {

void Transition::play(bool forward) {
  forward_ = forward;
  setEnabled(true);
}

void Transition::playFromBeginning(bool forward) {
  part_ = forward ? 0 : 1;
  waiting_ = delay;
  play(forward);
}

void Transition::onFrame() {
  float passed = inRealTime ? the<Time>().realDelta : the<Time>().delta;
  waiting_ -= passed;
  if (waiting_ > 0) return;
  float step = duration > 0 ? passed / duration : 1;
  part_ += forward_ ? step : -step;
  bool done = part_ >= 1 || part_ <= 0;
  if (done && style == Style::loop) {
    part_ -= std::floor(part_);
  } else if (done) {
    part_ = part_ >= 1 ? 1 : 0;
    if (style == Style::backAndForth) forward_ = part_ == 0;
  }
  show(eased(ease, part_));
  if (!done || style != Style::once) return;
  setEnabled(false);
  onFinished.call("The end of a transition");
}

void describe(Class<Transition> c) {
  c.base<Component>()
      .field<&Transition::style>("style")
      .field<&Transition::ease>("ease")
      .field<&Transition::duration>("duration")
      .field<&Transition::delay>("delay")
      .field<&Transition::inRealTime>("inRealTime")
      .field<&Transition::group>("group")
      .method<&Transition::playForward>("playForward")
      .method<&Transition::playBackward>("playBackward")
      .method<&Transition::toggle>("toggle")
      .method<&Transition::restart>("restart")
      .enumeration<Transition::Style>("Style")
      .enumeration<Ease>("Ease");
  describeEvent<&Transition::onFinished>(c, "onFinished");
}

}  // namespace engine
