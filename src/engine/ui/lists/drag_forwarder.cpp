#include "engine/ui/lists/drag_forwarder.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/values/value_forms.h"

namespace engine {

void DragForwarder::onStart() {
  if (!scrollView) scrollView = node().getAbove<ScrollView>();
}
void DragForwarder::onPress(bool down) {
  if (scrollView && enabled()) scrollView->press(down);
}
void DragForwarder::onDrag(glm::vec2 delta) {
  if (scrollView && enabled()) scrollView->drag(delta);
}

void describe(Class<DragForwarder> c) { c.base<Component>().field<&DragForwarder::scrollView>("scrollView"); }

}  // namespace engine
