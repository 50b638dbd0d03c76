#include "engine/ui/touches/event_listener.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/values/value_forms.h"

namespace engine {

EventListener& EventListener::of(Node& node) {
  auto* listener = node.get<EventListener>();
  return listener ? *listener : node.add<EventListener>();
}

void describe(Class<EventListener> c) {
  c.base<Component>()
      .classMethod<&EventListener::of>("of")
      .field<&EventListener::click>("click")
      .field<&EventListener::press>("press")
      .field<&EventListener::hover>("hover")
      .field<&EventListener::drag>("drag")
      .field<&EventListener::dragEnd>("dragEnd")
      .method<[](EventListener& listener, const Callback<void(Node*)>& callback) { listener.click += callback; }>(
          "addClick")
      .method<[](EventListener& listener, const Callback<void(Node*, bool)>& callback) { listener.press += callback; }>(
          "addPress")
      .method<[](EventListener& listener, const Callback<void(Node*, bool)>& callback) { listener.hover += callback; }>(
          "addHover")
      .method<[](EventListener& listener, const Callback<void(Node*, glm::vec2)>& callback) {
        listener.drag += callback;
      }>("addDrag")
      .method<[](EventListener& listener, const Callback<void(Node*)>& callback) { listener.dragEnd += callback; }>(
          "addDragEnd");
}

}  // namespace engine
