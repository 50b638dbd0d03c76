#pragma once

namespace engine {

class Node;

// A node like another one, with all that is below it, on the same parent or on a given one. Components get the fields
// that their classes describe, apart from functions. What refers to a part of the original refers to the same part of
// the copy.
Node& copyOf(const Node& original);
Node& copyOf(const Node& original, Node* parent);  // none: a new root

}  // namespace engine
