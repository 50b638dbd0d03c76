#include "engine/ui/widgets/spring_mover.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/panel.h"
#include "engine/values/value_forms.h"

namespace engine {

float springPart(float strength, float seconds) {
  return 1 - std::pow(std::max(0.0f, 1 - strength * 0.001f), std::min(seconds, 1.0f) * 1000);
}

SpringMover& SpringMover::begin(Node& node, glm::vec3 target, float strength) {
  auto& mover = node.getOrAdd<SpringMover>();
  mover.target = target;
  mover.strength = strength;
  mover.onFinished = nullptr;
  mover.setEnabled(true);
  return mover;
}

void SpringMover::stop(Node& node) {
  if (auto* mover = node.get<SpringMover>()) mover->setEnabled(false);
}

void SpringMover::onFrame() {
  constexpr float near = 0.1f;
  glm::vec3 way = target - node().position();
  if (glm::length(way) > near) return moveTo(node().position() + way * springPart(strength, the<Time>().realDelta));
  moveTo(target);
  setEnabled(false);
  auto finished = onFinished;
  finished();
}

void SpringMover::moveTo(glm::vec3 place) {
  glm::vec3 way = place - node().position();
  node().setPosition(place);
  auto* panel = node().get<Panel>();
  if (panel && panel->clipping != Panel::Clipping::none) panel->clipOffset -= glm::vec2(way);
}

void describe(Class<SpringMover> c) {
  c.base<Component>()
      .classMethod<&SpringMover::begin>("begin")
      .classMethod<&SpringMover::stop>("stop")
      .field<&SpringMover::target>("target")
      .field<&SpringMover::strength>("strength")
      .field<&SpringMover::onFinished>("onFinished");
}

}  // namespace engine
