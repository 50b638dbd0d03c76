#pragma once

namespace engine {

class Node;

// For a component whose fields hold something that a copy must not share with its original.
struct OwnsParts {
  virtual void copyParts() = 0;  // called on the copy, once it has its fields

 protected:
  ~OwnsParts() = default;
};

// A node like another one, with all that is below it, on the same parent or on a given one. Components get the fields
// that their classes describe, apart from functions. What refers to a part of the original refers to the same part of
// the copy.
Node& copyOf(const Node& original);
Node& copyOf(const Node& original, Node* parent);  // null: a new root

}  // namespace engine
