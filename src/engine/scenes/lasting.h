#pragma once
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/scenes/scenes.h"

namespace engine {

// The one component of its class, on a node of its own that survives scene loads. It is never looked up by the node's
// name, which others may bear too. When somebody destroys it, the next use makes another.
template <class T>
class Lasting {
 public:
  T& get(const char* nodeName) {
    if (component_) return *component_;
    if (!node_) {
      node_ = &the<Scenes>().make(nodeName);
      node_->surviveSceneLoads();
    }
    T& made = node_->add<T>();
    component_ = &made;
    return made;
  }
  bool wasMade() const { return component_.given(); }

 private:
  Ref<Node> node_;
  Ref<T> component_;
};

}  // namespace engine
