#pragma once
#include <glm/vec3.hpp>

#include "engine/scenes/component.h"

namespace client {

// In templates: spins its node around the vertical axis, whoever else turns it.
class Rotate : public Component {
 public:
  glm::vec3 angle{0};

  void onStart() override;
  void onFrame() override;
};

void describe(Class<Rotate> c);

}  // namespace client
