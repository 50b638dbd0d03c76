#pragma once
#include "engine/callbacks.h"
#include "engine/scenes/component.h"
#include "engine/scenes/node.h"
#include "engine/tween/ease.h"

namespace engine {

// A change of its node between two states, as a component that templates can hold. It runs when it is on, and switches
// itself off when it is done; then it can be played again either way.
class Transition : public Component {
 public:
  enum class Style { once, loop, backAndForth };

  Style style = Style::once;
  Ease ease = Ease::linear;
  float duration = 1;
  float delay = 0;
  bool inRealTime = true;  // also while the game's time stands still or is slow
  int group = 0;           // for TransitionTriggers
  Callbacks<> onFinished;

  // Starts a change from the node's present state, for client code.
  template <std::derived_from<Transition> T, class Value>
  static T& begin(Node& node, float seconds, Value to) {
    T& transition = node.getOrAdd<T>();
    transition.style = Style::once;
    transition.duration = seconds;
    transition.delay = 0;
    transition.onFinished = nullptr;
    transition.from = transition.present();
    transition.to = to;
    transition.restart();
    return transition;
  }

  void play(bool forward);
  void playForward() { play(true); }
  void playBackward() { play(false); }
  void toggle() { play(part_ == 0 || !forward_); }
  void playFromBeginning(bool forward);  // the whole way
  void restart() { playFromBeginning(true); }

  void onStart() override { waiting_ = delay; }
  void onFrame() override;

 protected:
  virtual void show(float part) = 0;

 private:
  float part_ = 0;  // the part of the way that is done
  float waiting_ = 0;
  bool forward_ = true;
};

void describe(Class<Transition> c);

}  // namespace engine
