#include "ui/buttons/click_relay.h"

#include "engine/ui/touches/event_listener.h"

namespace client {

void ClickRelay::listen(Node& node, Callback<void(Node*)> clicked) {
  clicked_ = std::move(clicked);
  const auto relay = Callback<void(Node*)>::to<&ClickRelay::pass>(this);
  auto& handlers = EventListener::of(node).click;
  handlers -= relay;
  handlers += relay;
}

}  // namespace client
