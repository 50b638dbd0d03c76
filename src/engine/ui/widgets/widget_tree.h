#pragma once
#include "engine/space/bounds.h"

namespace engine {

class BoxCollider;
class Node;

// What holds for all widgets on a node and below it.

// The box around all that are on, in the space of another node. Of a clipped panel below only its region counts.
Bounds boundsBelow(const Node& node, const Node& space);
// One above the highest there is.
int nextDepth(const Node& node);
// A box around what can be seen there. On a widget's own node it follows the widget's size; one that exists is reused.
BoxCollider& addWidgetCollider(Node& node);

}  // namespace engine
