#pragma once
#include "engine/objects/callback.h"

namespace engine {
class Node;
}

namespace client {

// Brings a widget the clicks on its node. Being a member, it lasts until the widget is freed: so the widget also gets
// the click in which an earlier handler has ended it, and a button that closes its window is still heard.
class ClickRelay : public Object {
 public:
  // Adds itself behind the node's present handlers. A second call moves it there.
  void listen(Node& node, Callback<void(Node*)> clicked);

 private:
  void pass(Node* node) { clicked_(node); }

  Callback<void(Node*)> clicked_;
};

}  // namespace client
