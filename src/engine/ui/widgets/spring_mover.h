#pragma once
#include <glm/vec3.hpp>

#include "engine/objects/callback.h"
#include "engine/scenes/component.h"

namespace engine {

// The part of its way that something on a spring goes within a time.
float springPart(float strength, float seconds);

// Pulls its node towards a place in its parent's space. On a clipped panel the region stays where it is, as if the
// content were pulled.
class SpringMover : public Component {
 public:
  glm::vec3 target{0};
  float strength = 10;
  Callback<void()> onFinished;

  static SpringMover& begin(Node& node, glm::vec3 target, float strength);
  static void stop(Node& node);
  void onFrame() override;

 private:
  void moveTo(glm::vec3 place);
};

void describe(Class<SpringMover> c);

}  // namespace engine
