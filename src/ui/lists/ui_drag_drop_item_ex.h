#pragma once
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/lists/drag_item.h"

namespace client {

// An item whose drags the scripts follow, all with the same two functions.
class UIDragDropItemEx : public DragItem {
 public:
  struct Handlers {
    Callback<void(Node* item)> onDragStart;
    Callback<void(Node* item, Node* surface)> onDragRelease;  // `surface` is none unless it is an item, too
  };

 protected:
  void dragStarted() override { the<Handlers>().onDragStart(&node()); }
  void dragReleased(Node* surface) override {
    the<Handlers>().onDragRelease(&node(), surface && surface->get<DragItem>() ? surface : nullptr);
  }
};
void describe(Class<UIDragDropItemEx> c);

}  // namespace client
