#include "engine/ui/lists/drag_item.h"

#include "engine/classes/class.h"
#include "engine/clock.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/ui/lists/child_layout.h"
#include "engine/ui/lists/drag_forwarder.h"
#include "engine/ui/lists/drop_area.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/raised.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/values/value_forms.h"

namespace engine {

static constexpr int onTop = 1 << 30;  // by so much are the panels of a dragged item raised

void DragItem::onPress(bool down) {
  if (!down) return;
  decided_ = false;
  pressedAt_ = the<Clock>().seconds();
}

bool DragItem::takesAlong(glm::vec2 way) const {
  switch (restriction) {
    case Restriction::horizontal:
      return std::abs(way.x) > std::abs(way.y);
    case Restriction::vertical:
      return std::abs(way.y) > std::abs(way.x);
    case Restriction::afterHold:
      return the<Clock>().seconds() - pressedAt_ >= holdSeconds;
    default:
      return true;
  }
}

void DragItem::onDrag(glm::vec2 delta) {
  if (!enabled()) return;
  if (!std::exchange(decided_, true) && takesAlong(delta)) {
    dragging_ = true;
    home_ = node().parent();
    homeIndex_ = node().siblingIndex();
    homePosition_ = node().position();
    setLoose(true);
    // Out of all panels that could clip it, up to the interface's root.
    if (auto* root = node().getAbove<UiRoot>()) node().setParent(&root->node());
    dragStarted();
    if (dragging_) rise();  // only now: the scripts may have made a copy to leave behind
  }
  if (!dragging_) return;
  node().setPosition(node().position() + glm::vec3(delta * UiRoot::pixelSize(node()), 0));
}

// Also an item that has been hidden meanwhile is told of the finger's end.
void DragItem::onDragEnd() {
  if (!dragging_) return;
  sink();  // what lies in it could be touched first
  const Press* press = the<UiEvents>().current();
  release(press ? the<UiEvents>().under(press->position) : nullptr);
}

// It hangs on the root now, so it has to find out by itself that its window has closed.
void DragItem::onLateFrame() {
  if (dragging_ && home_.given() && !(home_ && home_->activeInHierarchy())) release(nullptr);
}

void DragItem::onDestroy() {
  if (dragging_) putDown(nullptr);
}

void DragItem::release(Ref<Node> surface) {
  putDown(surface ? surface->getAbove<DropArea>() : nullptr);
  if (!ended()) dragReleased(surface.get());
}

void DragItem::putDown(DropArea* area) {
  dragging_ = false;
  if (home_.given() && !home_) return node().destroy();
  sink();
  setLoose(false);
  if (area) {
    node().setParent(area->target ? area->target.get() : &area->node());
  } else {
    node().setParent(home_.get());
    node().setSiblingIndex(homeIndex_);
    node().setPosition(homePosition_);
  }
  for (Node* parent : {home_.get(), node().parent()}) {
    auto* layout = parent ? parent->get<ChildLayout>() : nullptr;
    if (layout) layout->repositionLater();
  }
}

void DragItem::setLoose(bool loose) {
  if (auto* collider = node().get<BoxCollider>()) collider->setEnabled(!loose);
  auto* forwarder = node().get<DragForwarder>();
  if (!forwarder) return;
  if (loose) forwarder->onPress(false);
  forwarder->setEnabled(!loose);
}

void DragItem::rise() {
  if (!node().get<Panel>()) {
    auto* before = home_ ? home_->getAbove<Panel>() : nullptr;
    panel_ = &node().add<Panel>();
    panel_->setDepth(before ? before->depth() : 0);
  }
  for (Panel* panel : node().getBelow<Panel>(true)) {
    depths_.emplace_back(panel, panel->depth());
    panel->setDepth(raised(panel->depth(), onTop));
  }
}

void DragItem::sink() {
  for (auto& [panel, depth] : std::exchange(depths_, {})) {
    if (panel) panel->setDepth(depth);
  }
  if (panel_) panel_->destroy();
}

void describe(Class<DragItem> c) {
  c.base<Component>()
      .field<&DragItem::restriction>("restriction")
      .field<&DragItem::holdSeconds>("holdSeconds")
      .property<&DragItem::isDragging>("isDragging")
      .enumeration<DragItem::Restriction>("Restriction");
}

}  // namespace engine
