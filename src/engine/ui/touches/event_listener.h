#pragma once
#include "engine/callbacks.h"
#include "engine/scenes/component.h"
#include "engine/ui/touches/pointer_listener.h"

namespace engine {

// Hands on what happens to its node to whoever wants to know.
class EventListener : public Component, public PointerListener {
 public:
  static EventListener& of(Node& node);  // its listener, added on first need

  Callbacks<Node*> click;
  Callbacks<Node*, bool> press;
  Callbacks<Node*, bool> hover;
  Callbacks<Node*, glm::vec2> drag;
  Callbacks<Node*> dragEnd;

  void onClick() override { click.call("A click", &node()); }
  void onPress(bool down) override { press.call("A press", &node(), down); }
  void onHover(bool over) override { hover.call("A hover", &node(), over); }
  void onDrag(glm::vec2 delta) override { drag.call("A drag", &node(), delta); }
  void onDragEnd() override { dragEnd.call("The end of a drag", &node()); }
};

void describe(Class<EventListener> c);

}  // namespace engine
