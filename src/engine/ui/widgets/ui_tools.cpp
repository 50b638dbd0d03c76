#include "engine/ui/widgets/ui_tools.h"

#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/ui/widgets/widget_tree.h"

namespace engine {
namespace {

Value describedBounds(const Node& node, const Node& space) {
  Bounds bounds = boundsBelow(node, space);
  return Table{{"center", bounds.center()}, {"size", bounds.size()}, {"min", bounds.min()}, {"max", bounds.max()}};
}

}  // namespace

void describe(Class<UiTools> c) {
  c.classMethod<&describedBounds>("boundsBelow")
      .classMethod<&nextDepth>("nextDepth")
      .classMethod<&addWidgetCollider>("addWidgetCollider")
      .classMethod<&springPart>("springPart");
}

}  // namespace engine
