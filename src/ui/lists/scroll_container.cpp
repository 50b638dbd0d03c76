#include "ui/lists/scroll_container.h"

#include "core/timers/frame_timer_manager.h"
#include "engine/ui/lists/drag_forwarder.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/ui/widgets/widget_tree.h"
#include "ui/images/sprite_presets.h"
#include "ui/skin/my_ui_settings.h"

namespace client {

// ---- how it is built

void ScrollContainer::onStart() {
  node().setScale({1, 1, 1});
  createBar();
  createPanel();
  onComplete(&node());
  FrameTimerManager::frames().add(30, 1, Tick::to<&ScrollContainer::onUpdateBar>(this));
}

void ScrollContainer::createBar() {
  Node& place = node().addChild("scrollbar");
  place.setPosition(barLocation_.value_or(glm::vec3(size_.x, -180, 0)));
  auto part = [&](const char* name, const char* spriteName, int width, float colliderZ) {
    const int depth = nextDepth(place);
    auto& sprite = place.addChild(name).add<UISlicedSprite>();
    sprite.setAtlas(the<MyUISettings>().atlas.get());
    sprite.setSpriteName(spriteName);
    sprite.setSize(width, size_.y);
    sprite.setDepth(depth);
    BoxCollider& collider = addWidgetCollider(sprite.node());
    collider.center = {0, -0.5f, colliderZ};
    return &sprite;
  };
  bar_ = &place.add<ScrollBar>();
  bar_->background = part("Background", "ScrollBar_verticalBGImage", 6, 1);
  bar_->foreground = part("Foreground", "ScrollBar_thumbVertical_defaultImage", 4, 0);
  bar_->direction = ProgressBar::Direction::topToBottom;
  place.setActive(isShowBar_);
}

void ScrollContainer::createPanel() {
  Panel* above = node().getAbove<Panel>();
  Node& place = node().addChild("panel");
  content_ = &place.add<Panel>();
  content_->clipping = Panel::Clipping::soft;
  content_->clipRegion = {size_.x / 2, -size_.y / 2, size_};
  content_->clipSoftness = {1, 1};
  content_->setDepth(depth_);
  if (above) content_->sortingOrder = above->sortingOrder;
  dragPanel_ = &place.add<ScrollView>();
  dragPanel_->movement = {0, 1};
  dragPanel_->verticalBar = bar_;
  dragcollider_ = &place.add<BoxCollider>();
  dragcollider_->setEnabled(dragable);
  place.add<DragForwarder>().scrollView = dragPanel_;
}

// ---- what it shows

void ScrollContainer::onLateFrame() {
  if (!dragPanel_) return;
  Bounds bounds = dragPanel_->bounds();
  if (bounds != known_ && bounds.size().x > 50) UpdateCollider();
}

void ScrollContainer::UpdateCollider() {
  if (!dragPanel_ || !dragcollider_) return;
  known_ = dragPanel_->bounds();
  dragcollider_->center = {glm::vec2(known_.center()), 0};
  dragcollider_->size = known_.size();
}

void ScrollContainer::setDepth(int depth) {
  depth_ = depth;
  if (content_) content_->setDepth(depth);
}

void ScrollContainer::showBar(bool s) {
  isShowBar_ = s;
  if (bar_) bar_->node().setActive(s);
}

void ScrollContainer::setBarLocation(glm::vec3 point) {
  barLocation_ = point;
  if (bar_) bar_->node().setPosition(point);
}

void ScrollContainer::onUpdateBar() {
  if (dragPanel_) dragPanel_->updateBars();
}

void ScrollContainer::ResetPosition() {
  if (dragPanel_) dragPanel_->resetPosition();
}

void ScrollContainer::SetBaseClipRegion(glm::vec4 region) {
  if (!content_) return;
  content_->clipRegion = region;
  UpdateCollider();
}

void ScrollContainer::check() {
  if (!content_) return;
  auto* spring = content_->node().get<SpringMover>();
  if (spring && spring->enabled()) return;
  FrameTimerManager::frames().remove(Tick::to<&ScrollContainer::check>(this));
  const int w = size_.x, h = size_.y;
  auto moveTo = [&](float offset, float place, int center) {
    content_->clipOffset.y = offset;
    content_->node().setPosition({0, place, 0});
    content_->clipRegion = {w / 2, center, w, h};
    onUpdateBar();
  };
  const float center = content_->clipRegion.y;
  if (center > -h / 2) moveTo(content_->clipOffset.y + center + float(h / 2), 0, -h / 2);
  if (float(h) < -content_->clipRegion.y) moveTo(0, 192, -h);
}

}  // namespace client
