#pragma once
#include "engine/scenes/component.h"
#include "engine/tween/tween.h"
#include "engine/ui/touches/pointer_listener.h"
#include "engine/values/color.h"

namespace engine {

// Colours a widget by what the player does with its node.
class ColorTint : public Component, public PointerListener {
 public:
  enum class State { normal, hover, pressed, disabled };

  Ref<Node> tweenTarget;  // carries the widget; null for its own node
  Color hoverColor{0.88f, 0.78f, 0.59f, 1};
  Color pressedColor{0.72f, 0.64f, 0.48f, 1};
  Color disabledColor{0.5f, 0.5f, 0.5f, 1};
  float duration = 0.2f;

  State state() const { return state_; }
  virtual void setState(State state, bool atOnce);

  void onStart() override;
  void onPress(bool down) override;
  void onHover(bool over) override;
  void onDisable() override;

 protected:
  Node& target() const { return tweenTarget ? *tweenTarget : node(); }

 private:
  void keepColorOfClick(Color released);

  Color normalColor_;  // the widget's own, to which it comes back
  Ref<Tween> tween_;
  bool started_ = false, hovered_ = false;
  State state_ = State::normal;
};

void describe(Class<ColorTint> c);

}  // namespace engine
