#include "engine/ui/widgets/widget.h"

#include <glm/common.hpp>

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/raised.h"
#include "engine/values/value_forms.h"

namespace engine {

Widget::~Widget() {
  if (panel_) panel_->remove(*this);  // when a derived class forgot to say that it was switched off
}

Panel* Widget::panel() const { return panel_ && !panel_->ended() ? panel_ : nullptr; }

void Widget::takeSize(glm::ivec2 size) const {
  size = glm::max(size, smallestSize);
  if (size == givenSize()) return;
  width_ = size.x;
  height_ = size.y;
  if (colliderFollows_) fitCollider();
}

void Widget::setPivot(Pivot pivot) {
  if (created()) {
    glm::vec2 point = lowerLeft() + placeOf(pivot) * glm::vec2(width_, height_);
    node().setPosition(node().toParent() * glm::vec4(point, 0, 1));
  }
  pivot_ = pivot;
  if (colliderFollows_) fitCollider();
}

void Widget::setDepth(int depth) {
  if (depth == depth_) return;
  depth_ = depth;
  changed();
}

void Widget::setColor(const Color& color) {
  bool seen = color_.a > 0;
  color_ = color;
  if (seen != (color.a > 0)) changed();
}

glm::vec2 Widget::lowerLeft() const {
  settle();
  return -placeOf(pivot_) * glm::vec2(width_, height_);
}

std::array<glm::vec3, 4> Widget::worldCorners() const {
  glm::vec3 low(lowerLeft(), 0), high = low + glm::vec3(width_, height_, 0);
  return {node().toWorld(low), node().toWorld({low.x, high.y, 0}), node().toWorld(high),
          node().toWorld({high.x, low.y, 0})};
}

void Widget::setColliderFollows(bool follows) {
  colliderFollows_ = follows;
  if (follows) fitCollider();
}

void Widget::fitCollider() const {
  auto* collider = node().get<BoxCollider>();
  if (!collider) return;
  glm::vec2 size(width_, height_), center = (0.5f - placeOf(pivot_)) * size;
  collider->center = glm::vec3(center, collider->center.z);
  collider->size = glm::vec3(size, collider->size.z);
}

int Widget::renderQueue() const {
  return panel_ && drawCall_ >= 0 ? raised(panel_->startingRenderQueue, panel_->queueStep() * drawCall_) : 0;
}

void Widget::changed() {
  if (panel_) panel_->widgetsChanged_ = true;
}

void Widget::onEnable() { Panel::place(*this); }
void Widget::onParentChange() {
  if (running()) Panel::place(*this);
}
void Widget::onDisable() {
  if (panel_) panel_->remove(*this);
}

void describe(Class<Widget> c) {
  c.base<Component>()
      .property<&Widget::width, &Widget::setWidth>("width")
      .property<&Widget::height, &Widget::setHeight>("height")
      .property<&Widget::pivot, &Widget::setPivot>("pivot")
      .property<&Widget::depth, &Widget::setDepth>("depth")
      .property<&Widget::color, &Widget::setColor>("color")
      .property<&Widget::alpha, &Widget::setAlpha>("alpha")
      .property<&Widget::colliderFollows, &Widget::setColliderFollows>("colliderFollows")
      .field<&Widget::drawnArea>("drawnArea")
      .property<&Widget::panel>("panel")
      .property<&Widget::renderQueue>("renderQueue")
      .method<&Widget::setSize>("setSize")
      .method<&Widget::takePictureSize>("takePictureSize")
      .method<&Widget::worldCorners>("worldCorners")
      .enumeration<Pivot>("Pivot");
}

}  // namespace engine
