#pragma once
#include "engine/scenes/component.h"
#include "engine/ui/touches/pointer_listener.h"

namespace engine {

// Plays the transitions of a group when something happens to its node.
class TransitionTrigger : public Component, public PointerListener {
 public:
  enum class Event { click, press, hover, enable };
  enum class Direction { forward, backward, toggle };

  Ref<Node> target;  // carries the transitions; null for its own node
  bool includeChildren = false;
  int group = 0;
  Event event = Event::click;
  Direction direction = Direction::forward;  // the end of a press or a hover plays them the other way
  bool fromBeginning = false;

  void play(bool forward);

  void onEnable() override;
  void onClick() override;
  void onPress(bool down) override;
  void onHover(bool over) override;
};

void describe(Class<TransitionTrigger> c);

}  // namespace engine
