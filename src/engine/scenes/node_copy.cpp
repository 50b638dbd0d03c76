/*
 * Builds a copy of a node tree in two passes. The first walks the original, makes matching nodes
 * and components and notes in a map which copy belongs to which original. The second sets the
 * component fields and swaps references to originals for their copies, which needs the finished
 * map. The new root stays off until both are done.
 */
#include "engine/scenes/node_copy.h"

#include <vector>

#include "engine/classes/classes.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/scenes/self_built.h"

namespace engine {
namespace {

class Copier {
 public:
  explicit Copier(const Node& root) : root_(root) {}

  void build(const Node& from, Node& to) {
    copies_[&from] = &to;
    to.name = from.name;
    to.layer = from.layer;
    to.setPosition(from.position());
    to.setAngles(from.angles());
    to.setScale(from.scale());
    for (auto& component : from.components()) {
      auto* info = the<Classes>().of(*component);
      if (info && info->component) {
        Component& copy = to.add(*info->component);
        copies_[component.get()] = &copy;
        components_.push_back({component.get(), &copy, info});
      } else {
        logWarning("A copy of \"{}\" goes without its {}", from.name, className(*component));
      }
    }
    for (auto& child : from.children()) {
      // When the parent is the original or lies below it, this walk meets the new root. Copying
      // that too would add nodes to the tree being walked, without end.
      if (child.get() == &root_) continue;  // the copy hangs inside of its original
      Node& copy = to.addChild();
      copy.setActive(child->active());
      build(*child, copy);
    }
  }

  // Once everything stands that fields can refer to.
  void setFields() {
    // One component is finished before the next begins, so copyParts and becomeCopyOf may meet
    // components whose fields are still unset.
    for (auto& [from, to, info] : components_) {
      setFields(*from, *to, *info);
      if (auto* owner = dynamic_cast<OwnsParts*>(to)) owner->copyParts();
      if (auto* builder = dynamic_cast<SelfBuilt*>(to)) {
        if (auto* original = dynamic_cast<SelfBuilt*>(from)) builder->becomeCopyOf(*original, copies_);
      }
    }
  }

 private:
  void setFields(Component& from, Component& to, const ClassInfo& info) {
    // Fields of base classes are set before the class's own.
    if (info.base) setFields(from, to, info.base());
    for (auto& member : info.members) {
      if (!member.get || !member.set || member.ofClass) continue;
      Value value = translated(member.get(&from));
      if (value.kind() == Value::Kind::function) continue;
      guarded("A copied field", [&] { member.set(&to, value); });
    }
  }

  Value translated(const Value& value) const {
    if (auto* live = value.get<LiveTable>(); live && live->isList()) return translated(live->toList());
    if (auto* list = value.get<Value::List>()) {
      Value::List result;
      for (auto& each : *list) result.push_back(translated(each));
      return result;
    }
    // What isn't in the map, such as a number or a node outside the copied tree, passes through
    // unchanged.
    auto copy = copies_.find(value.get<Object>());
    return copy == copies_.end() ? value : Value(copy->second);
  }

  struct Copied {
    Component *from, *to;
    const ClassInfo* info;
  };
  const Node& root_;
  std::vector<Copied> components_;
  SelfBuilt::Copies copies_;
};

}  // namespace

Node& copyOf(const Node& original) { return copyOf(original, original.parent()); }

Node& copyOf(const Node& original, Node* parent) {
  return makeNode(parent, [&](Node& copy) {
    copy.setActive(false);  // its components begin when they are complete
    Copier copier(copy);
    copier.build(original, copy);
    copier.setFields();
    // Takes over the original's own switch, even if a parent keeps the original off.
    copy.setActive(original.active());
  });
}

}  // namespace engine
