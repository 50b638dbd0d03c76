/*
 * Reads and writes the value that a transition moves on its node. show() blends `from` and `to` by
 * a part and hands the result to the widget or panel, while present() reads the current value
 * back. Width and height need a widget; without one they read as 0 and change nothing. The
 * describe functions register both ends of each kind, and a `begin` instantiated for its value
 * type.
 */
#include "engine/ui/motion/transitions.h"

#include <cmath>

#include "engine/classes/class.h"
#include "engine/to_int.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/widget.h"
#include "engine/values/value_forms.h"

namespace engine {
namespace {
// Rounds to the nearest whole number: from 100 to 201 at part 0.5 is 150.5 and gives 151. The
// difference is taken in double, so it can't overflow an int.
int mix(int from, int to, float part) { return toInt(std::round(from + (double(to) - from) * part)); }
}  // namespace

// A widget goes before a panel, here and in show(), so both work on the same object. A node with
// neither counts as opaque.
float AlphaTransition::present() const {
  if (auto* widget = node().get<Widget>()) return widget->alpha();
  auto* panel = node().get<Panel>();
  return panel ? panel->alpha() : 1;
}

void AlphaTransition::show(float part) {
  // Part 0 gives `from` and part 1 gives `to`; a part outside that range is not clamped here.
  float alpha = from + (to - from) * part;
  if (auto* widget = node().get<Widget>()) return widget->setAlpha(alpha);
  if (auto* panel = node().get<Panel>()) panel->setAlpha(alpha);
}

int WidthTransition::present() const { return node().get<Widget>() ? node().get<Widget>()->width() : 0; }
void WidthTransition::show(float part) {
  if (auto* widget = node().get<Widget>()) widget->setWidth(mix(from, to, part));
}

int HeightTransition::present() const { return node().get<Widget>() ? node().get<Widget>()->height() : 0; }
void HeightTransition::show(float part) {
  if (auto* widget = node().get<Widget>()) widget->setHeight(mix(from, to, part));
}

void describe(Class<AlphaTransition> c) {
  c.base<Transition>()
      .field<&AlphaTransition::from>("from")
      .field<&AlphaTransition::to>("to")
      .classMethod<&Transition::begin<AlphaTransition, float>>("begin");
}

void describe(Class<WidthTransition> c) {
  c.base<Transition>()
      .field<&WidthTransition::from>("from")
      .field<&WidthTransition::to>("to")
      .classMethod<&Transition::begin<WidthTransition, int>>("begin");
}

void describe(Class<HeightTransition> c) {
  c.base<Transition>()
      .field<&HeightTransition::from>("from")
      .field<&HeightTransition::to>("to")
      .classMethod<&Transition::begin<HeightTransition, int>>("begin");
}

void describe(Class<PositionTransition> c) {
  c.base<Transition>()
      .field<&PositionTransition::from>("from")
      .field<&PositionTransition::to>("to")
      .classMethod<&Transition::begin<PositionTransition, glm::vec3>>("begin");
}

void describe(Class<RotationTransition> c) {
  c.base<Transition>()
      .field<&RotationTransition::from>("from")
      .field<&RotationTransition::to>("to")
      .classMethod<&Transition::begin<RotationTransition, glm::vec3>>("begin");
}

void describe(Class<ScaleTransition> c) {
  c.base<Transition>()
      .field<&ScaleTransition::from>("from")
      .field<&ScaleTransition::to>("to")
      .classMethod<&Transition::begin<ScaleTransition, glm::vec3>>("begin");
}

}  // namespace engine
