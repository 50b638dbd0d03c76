#include "engine/scenes/node_copy.h"

#include <unordered_map>
#include <vector>

#include "engine/classes/classes.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/scenes/self_built.h"

namespace engine {
namespace {

class Copier {
 public:
  Copier(const Node& original, const Node& root) : root_(root) { leaveOutParts(original); }

  void build(const Node& from, Node& to) {
    copies_[&from] = &to;
    to.name = from.name;
    to.layer = from.layer;
    to.setPosition(from.position());
    to.setAngles(from.angles());
    to.setScale(from.scale());
    for (auto& component : from.components()) {
      if (copies_.contains(component.get())) continue;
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
      if (child.get() == &root_) continue;  // the copy hangs inside of its original
      if (copies_.contains(child.get())) continue;
      Node& copy = to.addChild();
      copy.setActive(child->active());
      build(*child, copy);
    }
  }

  // Once everything stands that fields can refer to.
  void setFields() {
    for (auto& [from, to, info] : components_) {
      setFields(*from, *to, *info);
      if (auto* owner = dynamic_cast<OwnsParts*>(to)) owner->copyParts();
    }
    for (auto& [from, to, info] : components_) {
      auto* original = dynamic_cast<SelfBuilt*>(from);
      if (original && original->isBuilt()) guarded("A copy", [&] { static_cast<SelfBuilt*>(to)->buildOnce(); });
    }
  }

 private:
  void leaveOutParts(const Node& node) {
    for (auto& component : node.components()) {
      auto* builder = dynamic_cast<const SelfBuilt*>(component.get());
      if (!builder) continue;
      for (auto& part : builder->parts()) {
        if (part) leaveOut(part.get());
      }
    }
    for (auto& child : node.children()) leaveOutParts(*child);
  }
  void leaveOut(const Object* part) {
    copies_[part] = nullptr;
    auto* node = dynamic_cast<const Node*>(part);
    if (!node) return;
    for (auto& component : node->components()) leaveOut(component.get());
    for (auto& child : node->children()) leaveOut(child.get());
  }

  void setFields(Component& from, Component& to, const ClassInfo& info) {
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
    auto copy = copies_.find(value.get<Object>());
    return copy == copies_.end() ? value : Value(copy->second);
  }

  struct Copied {
    Component *from, *to;
    const ClassInfo* info;
  };
  const Node& root_;
  std::vector<Copied> components_;
  std::unordered_map<const Object*, Object*> copies_;  // null for what has none
};

}  // namespace

Node& copyOf(const Node& original) { return copyOf(original, original.parent()); }

Node& copyOf(const Node& original, Node* parent) {
  Node& copy = parent ? parent->addChild() : the<Scenes>().make();
  copy.setActive(false);  // its components begin when they are complete
  Copier copier(original, copy);
  copier.build(original, copy);
  copier.setFields();
  copy.setActive(original.active());
  return copy;
}

}  // namespace engine
