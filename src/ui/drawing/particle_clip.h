#pragma once
#include "engine/scenes/component.h"

namespace client {

// Clips the particles below its node to the panel that they lie on, and can fit the interface to narrow screens.
// No test: the templates of windows know it by this name.
class Test : public Component {
 public:
  bool fix = false;  // whether it fits the interface to narrow screens

  void onStart() override;
  void SetParticleClip();

 private:
  void fitToScreen();
};
void describe(Class<Test> c);

}  // namespace client
