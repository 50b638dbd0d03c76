#pragma once
#include "engine/scenes/scenes.h"

inline size_t nodesBelow(const engine::Node& node) {
  size_t count = 1;
  for (auto& child : node.children()) count += nodesBelow(*child);
  return count;
}
inline size_t allNodes() {
  size_t count = 0;
  for (auto& root : engine::the<engine::Scenes>().roots()) count += nodesBelow(*root);
  return count;
}
