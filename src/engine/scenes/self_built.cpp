#include "engine/scenes/self_built.h"

#include <utility>

namespace engine {

void SelfBuilt::onStart() {
  Node& place = node();
  const std::string name = place.name;
  const glm::vec3 position = place.position(), scale = place.scale();
  build();
  if (std::exchange(isBuilt_, true)) {  // a copy stays where it was put
    place.name = name;
    place.setPosition(position);
    place.setScale(scale);
  }
  for (Part& part : std::vector(parts_)) {
    if (!part.isLeft || !part.object) continue;
    if (auto* child = dynamic_cast<Node*>(part.object.get())) child->destroy();
    if (auto* component = dynamic_cast<Component*>(part.object.get())) component->destroy();
  }
}

void SelfBuilt::becomeCopyOf(const SelfBuilt& original, const Copies& copies) {
  isBuilt_ = original.isBuilt_;
  for (const Part& part : original.parts_) {
    if (auto copy = copies.find(part.object.get()); copy != copies.end()) parts_.push_back({copy->second, true});
  }
}

Node& SelfBuilt::childFor(const std::string& name) {
  for (Part& part : parts_) {
    auto* copied = part.isLeft ? dynamic_cast<Node*>(part.object.get()) : nullptr;
    if (!copied || copied->name != name) continue;
    part.isLeft = false;
    return *copied;
  }
  Node& made = node().addChild(name);
  own(made);
  return made;
}

void SelfBuilt::own(Object& part) {
  std::erase_if(parts_, [](const Part& each) { return !each.object; });
  parts_.push_back({&part});
}

}  // namespace engine
