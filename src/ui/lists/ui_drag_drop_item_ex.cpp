#include "ui/lists/ui_drag_drop_item_ex.h"

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace client {

void describe(Class<UIDragDropItemEx> c) {
  using Handlers = UIDragDropItemEx::Handlers;
  c.base<DragItem>()
      .classProperty<[] { return the<Handlers>().onDragStart; },
                     [](Callback<void(Node*)> handler) { the<Handlers>().onDragStart = std::move(handler); }>(
          "onDragStart")
      .classProperty<[] { return the<Handlers>().onDragRelease; },
                     [](Callback<void(Node*, Node*)> handler) { the<Handlers>().onDragRelease = std::move(handler); }>(
          "onDragRelease");
}

}  // namespace client
