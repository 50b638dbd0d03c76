/*
 * Turns pointer calls on a node into callbacks that pass the node along, so one function can serve
 * several nodes. of() adds a listener only where the node has none yet.
 */
#include "engine/ui/touches/event_listener.h"

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/scenes/node.h"
#include "engine/values/value_forms.h"

namespace engine {

EventListener& EventListener::of(Node& node) { return node.getOrAdd<EventListener>(); }

void describe(Class<EventListener> c) {
  c.base<Component>().classMethod<&EventListener::of>("of");
  describeEvent<&EventListener::click>(c, "click");
  describeEvent<&EventListener::press>(c, "press");
  describeEvent<&EventListener::hover>(c, "hover");
  describeEvent<&EventListener::drag>(c, "drag");
  describeEvent<&EventListener::dragEnd>(c, "dragEnd");
}

}  // namespace engine
