#include "engine/ui/transitions.h"

#include <cmath>

#include "engine/ui/panel.h"
#include "engine/ui/widget.h"

namespace engine {
namespace {
int mix(int from, int to, float part) { return int(std::lround(float(from) + float(to - from) * part)); }
}  // namespace

float AlphaTransition::present() const {
  if (auto* widget = node().get<Widget>()) return widget->alpha();
  auto* panel = node().get<Panel>();
  return panel ? panel->alpha() : 1;
}

void AlphaTransition::show(float part) {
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

}  // namespace engine
