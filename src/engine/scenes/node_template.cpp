/*
 * Reads a stored node tree from JSON and makes live nodes from it. Reading only sorts the keys
 * into children, components and fields; making checks them against the classes. Making takes two
 * passes: first the nodes with their own fields and bare components, then the component fields,
 * whose references are looked up from the root. The root gets its own switch last.
 */
#include "engine/scenes/node_template.h"

#include "engine/classes/classes.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/values/json_value.h"

namespace engine {
namespace {

// Sets the fields of everything once the whole tree stands, as they may refer to any part of it.
class Maker {
 public:
  Maker(Node& root, const std::string& file) : root_(root), file_(file) { root_.setActive(false); }

  // Children come before the node's own components, so for the example in the header the waiting
  // list holds Label, then Panel and Drag, and their fields are set in that order.
  void build(Node& node, const NodeTemplate& from) {
    setFields(classInfo<Node>(), node, from.fields);
    for (auto& child : from.children) build(node.addChild(), child);
    for (auto& part : from.components) {
      if (Component* component = node.add(part.className)) waiting_.push_back({component, &part});
    }
  }

  void finish() {
    for (auto& [component, part] : waiting_) {
      const ClassInfo& info = *the<Classes>().find(part->className);
      // Set before the stored fields, so a "templateFile" given in the template itself wins.
      if (info.find("templateFile")) setFields(info, *component, {{"templateFile", name()}});
      setFields(info, *component, part->fields);
    }
    root_.setActive(active_);
  }

 private:
  const std::string& name() const { return file_.empty() ? root_.name : file_; }

  void setFields(const ClassInfo& info, Object& object, const Table& fields) {
    for (auto& [field, value] : fields) {
      // Only the root's switch is held back for finish; that of a child, or a component's field
      // "active", is set like other fields.
      if (&object == &root_ && field == "active") {
        active_ = value.to<bool>().value_or(true);
        continue;
      }
      auto* member = info.find(field);
      if (!member || !member->set) {
        logError("Template \"{}\": {} has no field \"{}\"", name(), info.name, field);
        continue;
      }
      try {
        Value resolved = resolve(value);
        member->set(&object, resolved);
      } catch (const std::exception& failure) {
        logFailure(fmt::format("Template \"{}\", {}.{}", name(), info.name, field), failure);
      }
    }
  }

  // {"node": "title", "component": "Label"} becomes the Label on the node "title" below the root.
  // A table without "node" stays as it is; lists are resolved item by item.
  Value resolve(const Value& value) const {
    if (auto* list = value.get<Value::List>()) {
      Value::List resolved;
      for (auto& each : *list) resolved.push_back(resolve(each));
      return resolved;
    }
    auto* table = value.get<Table>();
    auto* path = table ? table->find("node") : nullptr;
    if (!path) return value;
    auto text = path->as<std::string>();
    Node* node = root_.child(text);
    if (!node) throw std::invalid_argument(fmt::format("there is no node \"{}\"", text));
    auto* className = table->find("component");
    return className ? Value(node->get(className->as<std::string>())) : Value(node);
  }

  Node& root_;
  const std::string& file_;
  bool active_ = true;
  std::vector<std::pair<Component*, const NodeTemplate::Component*>> waiting_;
};

}  // namespace

NodeTemplate NodeTemplate::from(const Json& json) {
  NodeTemplate made;
  for (auto& [key, value] : json.entries()) {
    if (key.text() == "children") {
      for (auto& child : value.items()) made.children.push_back(from(child));
    } else if (key.text() == "components") {
      for (auto& item : value.items()) {
        Component component{item["class"].toText(), Value(item).as<Table>()};
        // Left in, it would later be taken for a field to set.
        component.fields.erase("class");
        made.components.push_back(std::move(component));
      }
    } else {
      made.fields[key.text()] = value;
    }
  }
  return made;
}

Node& NodeTemplate::make(Node* parent) const {
  return makeNode(parent, [this](Node& root) {
    Maker maker(root, file);
    maker.build(root, *this);
    maker.finish();
  });
}

}  // namespace engine
