#pragma once
#include "engine/callbacks.h"
#include "engine/scenes/component.h"

namespace engine {

// Lets the text of the label on its node appear character by character.
class Typewriter : public Component {
 public:
  int charactersPerSecond = 20;
  float pauseAtSentenceEnd = 0;  // seconds more
  float pauseAtLineEnd = 0;
  Callbacks<> onFinished;

  bool isActive() const { return active_; }
  void restart();
  void finish();  // all at once

  void onEnable() override { restart(); }
  void onFrame() override;

 private:
  bool active_ = false;
  int shown_ = 0;
  float wait_ = 0;  // before the next character
};

void describe(Class<Typewriter> c);

}  // namespace engine
