#pragma once
#include <string>
#include <vector>

#include "engine/values/value.h"

namespace engine {

class Json;
class Node;

// A stored tree of nodes. It can be made as often as wanted: each copy stands for itself.
//
//   {"name": "window", "position": [0, 20, 0],
//    "components": [{"class": "Panel", "depth": 5},
//                   {"class": "Drag", "target": {"node": "title", "component": "Label"}}],
//    "children": [{"name": "title", "active": false, "components": [{"class": "Label", "text": "Hello"}]}]}
//
// Nodes and components have the fields that their classes describe. A field that refers to another node of the template
// gives its path below the uppermost one, which is "" itself.
struct NodeTemplate {
  struct Component {
    std::string className;
    Table fields;
  };
  Table fields;
  std::vector<Component> components;
  std::vector<NodeTemplate> children;
  // The template's file, for the log. Components with a field "templateFile" get its name as well, as they may find
  // faults in their fields later.
  std::string file;

  static NodeTemplate from(const Json& json);

  // Below a parent, or as a new root. What is unknown or can't be set is logged and left out.
  Node& make(Node* parent = nullptr) const;
};

}  // namespace engine
