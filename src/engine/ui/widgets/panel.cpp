#include "engine/ui/widgets/panel.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/canvas.h"
#include "engine/ui/widgets/raised.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/ui/widgets/widget.h"
#include "engine/ui/widgets/widget_tree.h"
#include "engine/values/value_forms.h"

namespace engine {

Panel::~Panel() {
  for (Widget* widget : widgets_) widget->panel_ = nullptr;
}

void Panel::setAlpha(float alpha) {
  alpha_ = alpha;
  widgetsChanged_ = true;
}

// ---- which widgets it draws

void Panel::place(Widget& widget) {
  Panel* panel = widget.node().getAbove<Panel>();
  while (panel && !panel->enabled()) panel = panel->above();
  if (widget.panel_ == panel) return;
  if (widget.panel_) widget.panel_->remove(widget);
  if (!panel) return;
  widget.panel_ = panel;
  widget.placeInPanel_ = panel->widgets_.size();
  panel->widgets_.push_back(&widget);
  panel->widgetsChanged_ = true;
}

void Panel::remove(Widget& widget) {
  widgets_[widget.placeInPanel_] = widgets_.back();
  widgets_[widget.placeInPanel_]->placeInPanel_ = widget.placeInPanel_;
  widgets_.pop_back();
  widgetsChanged_ = true;
  widget.panel_ = nullptr;
  widget.drawCall_ = -1;
}

void Panel::placeWidgetsBelow() {
  for (Widget* widget : node().getBelow<Widget>()) {
    if (widget->running()) place(*widget);
  }
}

void Panel::onEnable() {
  the<Canvas>().add(*this);
  placeWidgetsBelow();
}

void Panel::onDisable() {
  the<Canvas>().remove(*this);
  drawCalls_.clear();
  while (!widgets_.empty()) remove(*widgets_.back());
  placeWidgetsBelow();
}

Panel* Panel::above() const { return node().parent() ? node().parent()->getAbove<Panel>() : nullptr; }

// ---- drawing

void Panel::arrange() {
  widgetsChanged_ = false;
  drawCalls_.clear();
  std::vector<Asset*> sources;  // few, in order of appearance
  struct Place {
    int depth;
    size_t source;
    Widget* widget;
  };
  std::vector<Place> places;
  places.reserve(widgets_.size());
  for (size_t i = 0; i < widgets_.size(); ++i) {
    Widget& widget = *widgets_[i];
    widget.drawCall_ = -1;
    Asset* source = widget.ended() ? nullptr : widget.source();
    if (!source || widget.alpha() <= 0 || alpha_ <= 0) continue;
    size_t number = std::find(sources.begin(), sources.end(), source) - sources.begin();
    if (number == sources.size()) sources.push_back(source);
    places.push_back({widget.depth(), number, &widget});
  }
  // Within one depth those of the same asset go together.
  auto before = [](const Place& a, const Place& b) {
    return a.depth != b.depth ? a.depth < b.depth : a.source < b.source;
  };
  if (!std::is_sorted(places.begin(), places.end(), before)) std::stable_sort(places.begin(), places.end(), before);
  for (Place& place : places) {
    Asset* source = sources[place.source];
    if (drawCalls_.empty() || drawCalls_.back() != source) drawCalls_.push_back(source);
    place.widget->drawCall_ = int(drawCalls_.size()) - 1;
  }
}

// ---- clipping

glm::vec4 Panel::finalClipRegion() const {
  if (clipping == Clipping::none) return glm::vec4(0, 0, UiRoot::screenSize(node()));
  return clipRegion + glm::vec4(clipOffset, 0, 0);
}

std::array<glm::vec3, 4> Panel::worldCorners() const {
  glm::vec4 region = finalClipRegion();
  glm::vec2 half(region.z / 2, region.w / 2), center(region);
  auto corner = [&](float x, float y) { return node().toWorld({center.x + x * half.x, center.y + y * half.y, 0}); };
  return {corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)};
}

bool Panel::shows(glm::vec3 point) const {
  for (const Panel* panel = this; panel; panel = panel->above()) {
    if (panel->clipping == Clipping::none) continue;
    glm::vec4 region = panel->finalClipRegion();
    glm::vec3 local = panel->node().toLocal(point);
    if (std::abs(local.x - region.x) > region.z / 2 || std::abs(local.y - region.y) > region.w / 2) return false;
  }
  return true;
}

Bounds Panel::innerRegion() const {
  glm::vec4 region = finalClipRegion();
  glm::vec2 half(region.z / 2, region.w / 2), center(region);
  if (clipping == Clipping::soft) half -= clipSoftness;
  return {glm::vec3(center - half, 0), glm::vec3(center + half, 0)};
}

glm::vec2 Panel::wayInside(const Bounds& bounds) const {
  Bounds room = innerRegion();
  glm::vec3 excess = glm::max(bounds.size() - room.size(), 0.0f);
  glm::vec3 low = room.min() - excess, high = room.max() + excess;
  return glm::max(low - bounds.min(), 0.0f) + glm::min(high - bounds.max(), 0.0f);
}

bool Panel::keepInside(Node& target, bool atOnce) {
  glm::vec2 way = wayInside(boundsBelow(target, node()));
  if (way == glm::vec2(0)) return false;
  glm::vec3 place = target.position() + glm::vec3(way, 0);
  if (atOnce) {
    SpringMover::stop(target);
    target.setPosition(place);
  } else {
    SpringMover::begin(target, place, 13);
  }
  return true;
}

// As a screen would get them.
static Value::List drawnFor(const Panel& panel) {
  Value::List drawn;
  for (auto& source : panel.drawCalls()) {
    const int step = panel.queue == Panel::Queue::fixed ? 0 : int(drawn.size());
    drawn.push_back(Table{{"source", source},
                          {"renderQueue", raised(panel.startingRenderQueue, step)},
                          {"clipping", panel.clipping},
                          {"clipRegion", panel.finalClipRegion()},
                          {"clipSoftness", panel.clipSoftness}});
  }
  return drawn;
}

void describe(Class<Panel> c) {
  c.base<Component>()
      .property<&Panel::depth, &Panel::setDepth>("depth")
      .property<&Panel::alpha, &Panel::setAlpha>("alpha")
      .field<&Panel::sortingOrder>("sortingOrder")
      .field<&Panel::queue>("queue")
      .field<&Panel::startingRenderQueue>("startingRenderQueue")
      .field<&Panel::clipping>("clipping")
      .field<&Panel::clipRegion>("clipRegion")
      .field<&Panel::clipOffset>("clipOffset")
      .field<&Panel::clipSoftness>("clipSoftness")
      .property<&Panel::finalClipRegion>("finalClipRegion")
      .property<[](const Panel& panel) { return panel.drawCalls().size(); }>("drawCalls")
      .property<&drawnFor>("drawn")
      .method<&Panel::worldCorners>("worldCorners")
      .method<&Panel::shows>("shows")
      .method<&Panel::keepInside>("keepInside")
      .method<&Panel::above>("above")
      .enumeration<Panel::Clipping>("Clipping")
      .enumeration<Panel::Queue>("Queue");
}

}  // namespace engine
