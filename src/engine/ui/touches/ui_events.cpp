#include "engine/ui/touches/ui_events.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <optional>

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/space/physics.h"
#include "engine/ui/touches/pointer_listener.h"
#include "engine/ui/touches/ui_camera.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/widget.h"

namespace engine {
namespace {

// Where something lies in the order of drawing.
struct Place {
  int panelDepth = 0, depth = 0;
  auto operator<=>(const Place&) const = default;
};

Place placeOf(const Widget& widget) { return {widget.panel() ? widget.panel()->depth() : 0, widget.depth()}; }

Place placeOf(const Node& node) {
  if (auto* widget = node.get<Widget>()) return placeOf(*widget);
  std::optional<Place> lowest;
  for (Widget* widget : node.getBelow<Widget>()) {
    if (widget->running() && (!lowest || placeOf(*widget) < *lowest)) lowest = placeOf(*widget);
  }
  if (lowest) return *lowest;
  auto* panel = node.getAbove<Panel>();
  return {panel ? panel->depth() : 0, 0};
}

// Whether `a` comes after `b` when one walks through the tree from the top.
bool isLater(const Node& a, const Node& b) {
  auto wayTo = [](const Node* node) {
    std::vector<const Node*> way;
    for (; node; node = node->parent()) way.insert(way.begin(), node);
    return way;
  };
  auto wayToA = wayTo(&a), wayToB = wayTo(&b);
  auto [atA, atB] = std::mismatch(wayToA.begin(), wayToA.end(), wayToB.begin(), wayToB.end());
  if (atA == wayToA.end()) return false;
  return atB == wayToB.end() || (*atA)->siblingIndex() > (*atB)->siblingIndex();
}

// Any of them may end the node, its other components or itself.
template <auto Method, class... Args>
void tell(const Ref<Node>& node, const char* what, Args... args) {
  if (!node) return;
  std::vector<Ref<Component>> components;
  for (auto& component : node->components()) components.emplace_back(component.get());
  for (auto& component : components) {
    auto* listener = dynamic_cast<PointerListener*>(component.get());
    if (listener) guarded(what, [&] { (listener->*Method)(args...); });
  }
}

}  // namespace

// ---- what is where

std::vector<UiCamera*> UiEvents::camerasFromTop() const {
  std::vector<UiCamera*> cameras;
  for (UiCamera* camera : cameras_) {
    if (!camera->ended() && camera->camera()) cameras.push_back(camera);
  }
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](UiCamera* a, UiCamera* b) { return a->camera()->depth > b->camera()->depth; });
  return cameras;
}

Camera* UiEvents::camera() const {
  auto cameras = camerasFromTop();
  return cameras.empty() ? nullptr : cameras.front()->camera();
}

Node* UiEvents::under(glm::vec2 screenPoint) const {
  constexpr float farInFront = 100;  // flat as it is, an interface has no near limit
  for (UiCamera* uiCamera : camerasFromTop()) {
    Camera& camera = *uiCamera->camera();
    Ray ray = camera.rayThrough(screenPoint);
    if (camera.orthographic) ray.origin = ray.at(-farInFront);
    Node* top = nullptr;
    Place topPlace;
    for (RayHit& hit : the<Physics>().hits(ray, Physics::endless, camera.cullingMask & uiCamera->eventLayers)) {
      Node& node = hit.collider->node();
      if (!uiCamera->reaches(node)) continue;
      auto* panel = node.getAbove<Panel>();
      if (panel && !panel->shows(hit.point)) continue;
      Place place = placeOf(node);
      if (top && (place < topPlace || (place == topPlace && !isLater(node, *top)))) continue;
      top = &node;
      topPlace = place;
    }
    if (top) return top;
  }
  return nullptr;
}

Node* UiEvents::selected() const { return selected_ && selected_->activeInHierarchy() ? selected_.get() : nullptr; }

// ---- touches

void UiEvents::frame() {
  hover();
  for (const Touch& touch : std::vector(the<Input>().touches())) {
    if (touch.phase == Touch::began) begin(touch);
    auto press = std::find_if(presses_.begin(), presses_.end(), [&](Press& it) { return it.finger == touch.finger; });
    if (press == presses_.end()) continue;
    if (touch.delta != glm::vec2(0)) move(*press, touch);
    if (touch.phase != Touch::lifted && touch.phase != Touch::cancelled) continue;
    Press released = std::move(*press);
    presses_.erase(press);
    release(std::move(released), touch.phase == Touch::lifted);
  }
  current_ = nullptr;
  typedInto_ = selected_;
}

void UiEvents::begin(const Touch& touch) {
  Press press{touch.finger, touch.position, touch.position, under(touch.position)};
  if (press.node) {
    press.collider = press.node->get<Collider>();
    press.timesEnabled = press.collider->timesEnabled();
  }
  selected_ = press.node;
  presses_.push_back(press);
  current_ = &presses_.back();
  tell<&PointerListener::onPress>(press.node, "A press", true);
}

void UiEvents::move(Press& press, const Touch& touch) {
  glm::vec2 before = press.position;
  press.position = touch.position;
  if (!press.dragging) {
    if (glm::length(press.total()) <= dragThreshold) return;
    press.dragging = true;
    before = press.start;
  }
  current_ = &press;
  tell<&PointerListener::onDrag>(press.node, "A drag", press.position - before);
}

void UiEvents::release(Press press, bool mayClick) {
  current_ = &press;
  bool stillThere = press.node && !press.dragging && under(press.position) == press.node.get();
  tell<&PointerListener::onPress>(press.node, "A release", false);
  if (press.dragging) tell<&PointerListener::onDragEnd>(press.node, "The end of a drag");
  bool stayedOn = press.collider && press.collider->running() && press.collider->timesEnabled() == press.timesEnabled;
  if (mayClick && stillThere && stayedOn) tell<&PointerListener::onClick>(press.node, "A click");
  current_ = nullptr;
}

void UiEvents::hover() {
  auto& input = the<Input>();
  if (!input.mouseMoved()) return;
  Ref<Node> now = under(input.pointer());
  if (now.same(hovered_)) return;
  Ref<Node> before = std::exchange(hovered_, now);
  tell<&PointerListener::onHover>(before, "The end of a hover", false);
  tell<&PointerListener::onHover>(now, "A hover", true);
}

void describe(Class<UiEvents> c) {
  c.method<&UiEvents::under>("under")
      .property<&UiEvents::camera>("camera")
      .property<&UiEvents::hovered>("hovered")
      .property<&UiEvents::selected, &UiEvents::select>("selected")
      // Of the touch that a handler is being told of.
      .property<[](const UiEvents& events) { return events.current() ? events.current()->position : glm::vec2(0); }>(
          "touchPosition")
      .property<[](const UiEvents& events) { return events.current() ? events.current()->total() : glm::vec2(0); }>(
          "touchTotal");
}

}  // namespace engine
