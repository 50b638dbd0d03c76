/*
 * Tells what `build` has made by comparing the node's components and direct children before and
 * after it, and keeps the new ones as parts.
 */
#include "engine/scenes/self_built.h"

#include <set>
#include <utility>

#include "engine/scenes/node.h"

namespace engine {
namespace {

std::set<Object*> whatIsOn(const Node& node) {
  std::set<Object*> all;
  for (auto& component : node.components()) all.insert(component.get());
  for (auto& child : node.children()) all.insert(child.get());
  return all;
}

}  // namespace

void SelfBuilt::buildOnce() {
  // Set before building, so a call from within `build` returns.
  if (std::exchange(isBuilt_, true)) return;
  const std::set<Object*> before = whatIsOn(node());
  build();
  for (Object* part : whatIsOn(node())) {
    if (!before.contains(part)) own(*part);
  }
}

void SelfBuilt::own(Object& part) {
  std::erase_if(parts_, [](auto& each) { return !each; });
  parts_.emplace_back(&part);
}

}  // namespace engine
