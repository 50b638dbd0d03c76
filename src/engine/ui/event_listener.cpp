#include "engine/ui/event_listener.h"

#include "engine/node.h"

namespace engine {

EventListener& EventListener::of(Node& node) {
  auto* listener = node.get<EventListener>();
  return listener ? *listener : node.add<EventListener>();
}

}  // namespace engine
