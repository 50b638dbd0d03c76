#include "ui/drawing/render_order.h"

#include <algorithm>
#include <limits>

#include "core/scripts/ui_ref_root.h"
#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/space/camera.h"
#include "engine/space/renderer.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/raised.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/ui/widgets/widget.h"
#include "resources/resource_manager.h"

namespace client {
namespace {

Panel* panelAbove(const Node& node) { return node.parent() ? node.parent()->getAbove<Panel>() : nullptr; }

Renderer* withMaterial(const Node& node) {
  auto* renderer = node.get<Renderer>();
  return renderer && renderer->material() ? renderer : nullptr;
}

// The renderer of the model in a window that `go` is to be drawn beside.
Renderer* rendererOf(const Node* modelParent, const Node& go) {
  if (!modelParent) return nullptr;
  if (auto* own = withMaterial(*modelParent)) return own;
  for (auto& child : modelParent->children()) {
    auto* renderer = child.get() != &go ? withMaterial(*child) : nullptr;
    if (renderer) return renderer;
  }
  return nullptr;
}

}  // namespace

// ---- the order

void RenderOrder::SetRenderQueue(Node& go, int renderQueue, int sortingOrder, bool clipFX) {
  ScrollView* view = clipShader && clipFX ? scrollViewOf(go) : nullptr;
  if (!view && forgetsView_) lastScrollView_ = nullptr;
  if (view && lastScrollView_ != view) {
    lastScrollView_ = view;
    lastRenderQueue_ = renderQueue;
  }
  if (sortingOrder == -1) {
    Panel* above = panelAbove(go);
    sortingOrder = above ? above->sortingOrder : 0;
  }
  std::vector<Material*> materials;
  for (Renderer* renderer : go.getBelow<Renderer>(true)) {
    renderer->sortingOrder = sortingOrder;
    for (auto& material : renderer->materials()) materials.push_back(material.get());
  }
  if (materials.empty()) return;
  auto before = [](Material* a, Material* b) { return a->renderQueue() < b->renderQueue(); };
  std::stable_sort(materials.begin(), materials.end(), before);
  const glm::vec4 area = view ? CalcClipArea(go) : glm::vec4(0);
  int highest = materials.front()->renderQueue();
  for (Material* material : materials) {
    if (material->renderQueue() > highest) {
      highest = material->renderQueue();
      renderQueue = raised(renderQueue);
    }
    if (view) clip(*material, area);
    material->setRenderQueue(renderQueue);
  }
}

void RenderOrder::clip(Material& material, glm::vec4 area) {
  if (!material.has(areaProperty_)) {
    Shader* clipping = nullptr;
    if (material.shader) clipping = ResourceManager::Instance().LoadShader(material.shader->name + "_Clip");
    if (!clipping && material.shader != clipShader) clipping = clipShader.get();
    if (!clipping) return;
    material.shader = clipping;
  }
  material.set(areaProperty_, area);
}

void RenderOrder::SetRenderQueueAbovePanel(Node& go, Panel& panel, int aboveValue, bool clipFX) {
  SetRenderQueue(go, raised(queueAbove(panel), aboveValue), panel.sortingOrder, clipFX);
}

bool RenderOrder::toTop(Node& go, Node* modelParent, int aboveValue, bool clipFX) {
  if (auto* renderer = rendererOf(modelParent, go)) {
    SetRenderQueue(go, raised(renderer->material()->renderQueue(), aboveValue), renderer->sortingOrder, clipFX);
    return true;
  }
  Panel* top = GetTopUIPanel(go);
  if (!top) return true;
  if (queueAbove(*top) == Panel::firstRenderQueue) return false;  // not drawn yet
  SetRenderQueue(go, raised(queueAbove(*top), 5), top->sortingOrder, clipFX);
  return true;
}

Panel* RenderOrder::GetTopUIPanel(Node& go) {
  UIRefRoot* window = UIRefRoot::ofWindow(&go);
  if (!window) return go.getAbove<Panel>();
  Panel* top = window->node().get<Panel>();
  if (!top) return nullptr;
  for (Panel* panel : window->node().getBelow<Panel>()) {
    if (top->isDrawnBefore(*panel)) top = panel;
  }
  return top;
}

void RenderOrder::normalizeDepths(Node& panelGo, int initDepth, int sortingOrder) {
  auto panels = panelGo.getBelow<Panel>(true);
  std::stable_sort(panels.begin(), panels.end(), [](Panel* a, Panel* b) { return a->depth() < b->depth(); });
  int highest = panels.empty() ? 0 : panels.front()->depth();
  for (Panel* panel : panels) {
    if (panel->depth() > highest) initDepth = raised(initDepth);
    highest = panel->depth();
    panel->setDepth(initDepth);
    panel->sortingOrder = sortingOrder == -1 ? initDepth : sortingOrder;
  }
}

// ---- as client code uses it

ScrollView* RenderUtil::scrollViewOf(Node& go) const {
  auto* inner = go.getAbove<ScrollView>();
  Node* above = inner ? inner->node().parent() : nullptr;
  auto* outer = above ? above->getAbove<ScrollView>() : nullptr;
  return outer ? outer : inner;
}

bool RenderUtil::SetRenderQueueAboveWidget(Node& go, Widget& widget, int aboveValue, bool clipFX) {
  if (int queue = widget.renderQueue()) {
    SetRenderQueue(go, raised(queue, aboveValue), -1, clipFX);
    return true;
  }
  ScrollView* view = scrollViewOf(go);
  if (!view) return false;
  constexpr int aboveAll = 5000;
  SetRenderQueue(go, lastScrollView_ == view ? lastRenderQueue_ : aboveAll, -1, clipFX);
  return true;
}

glm::vec4 RenderUtil::CalcClipArea(Node& go) const {
  auto* inner = go.getAbove<ScrollView>();
  Camera* camera = the<UiEvents>().camera();
  if (!inner || !inner->panel() || !camera) return glm::vec4(0);
  auto corners = inner->panel()->worldCorners();
  glm::vec3 low = corners[0], high = corners[2];
  ScrollView* outer = scrollViewOf(go);
  if (outer != inner && outer->panel()) {  // the outer view clips above and below
    auto outerCorners = outer->panel()->worldCorners();
    low.y = outerCorners[0].y;
    high.y = outerCorners[2].y;
  }
  low = camera->worldToViewport(low) * 2.0f - 1.0f;
  high = camera->worldToViewport(high) * 2.0f - 1.0f;
  return {low.x * Camera::aspect(), low.y, high.x * Camera::aspect(), high.y};
}

// ---- in units of the user interface

bool RenderUtility::SetRenderQueueAboveWidget(Node& go, Widget& widget, int aboveValue, bool clipFX) {
  if (int queue = widget.renderQueue()) {
    SetRenderQueue(go, raised(queue, aboveValue), -1, clipFX);
    return true;
  }
  ScrollView* view = scrollViewOf(go);
  if (!view || lastScrollView_ != view) return false;
  SetRenderQueue(go, lastRenderQueue_);
  return true;
}

void RenderUtility::NormalizePanelDepths(Node& panelGo, int initDepth, int sortingOrder) {
  Panel* above = panelAbove(panelGo);
  normalizeDepths(panelGo, initDepth, sortingOrder == -1 && above ? above->sortingOrder : sortingOrder);
}

glm::vec4 RenderUtility::CalcClipArea(Node& go) const {
  Panel* panel = scrollViewOf(go)->panel();
  auto* root = go.getAbove<UiRoot>();
  if (!panel || !root) return glm::vec4(0);
  const float width = float(root->manualWidth), height = float(root->manualHeight), aspect = Camera::aspect();
  const float byWidth = 2 * aspect / width, byHeight = 2 / height;
  const float scale = aspect < width / height ? std::min(byWidth, byHeight) : std::max(byWidth, byHeight);
  const glm::vec4 region = panel->finalClipRegion();
  const glm::vec2 center = region, half(region.z / 2, region.w / 2), place = panel->node().worldPosition();
  return {place + (center - half) * scale, place + (center + half) * scale};
}

namespace {

// What both have in common. The scripts leave out what they don't need.
template <class Order>
void describeOrder(Class<Order>& c) {
  c.template field<&Order::clipShader>("clipShader")
      .template method<&Order::SetRenderQueueAboveWidget,
                       [](Order& order, Node& go, Widget& widget) {
                         return order.SetRenderQueueAboveWidget(go, widget);
                       },
                       [](Order& order, Node& go, Widget& widget, int aboveValue) {
                         return order.SetRenderQueueAboveWidget(go, widget, aboveValue);
                       }>("SetRenderQueueAboveWidget")
      .template method<[](Order& order, Node& go, Panel& panel) { order.SetRenderQueueAbovePanel(go, panel); },
                       [](Order& order, Node& go, Panel& panel, int above) {
                         order.SetRenderQueueAbovePanel(go, panel, above);
                       },
                       [](Order& order, Node& go, Panel& panel, int above, bool clipFX) {
                         order.SetRenderQueueAbovePanel(go, panel, above, clipFX);
                       }>("SetRenderQueueAbovePanel")
      .template method<[](Order& order, Node& go, int queue) { order.SetRenderQueue(go, queue); },
                       [](Order& order, Node& go, int queue, int sorting) { order.SetRenderQueue(go, queue, sorting); },
                       [](Order& order, Node& go, int queue, int sorting, bool clipFX) {
                         order.SetRenderQueue(go, queue, sorting, clipFX);
                       }>("SetRenderQueue")
      .template method<&Order::NormalizePanelDepths,
                       [](Order& order, Node& go, int depth) { order.NormalizePanelDepths(go, depth); }>(
          "NormalizePanelDepths")
      .template method<[](Order&, Node& go) { return RenderOrder::GetTopUIPanel(go); }>("GetTopUIPanel");
}

}  // namespace

void describe(Class<RenderUtil> c) {
  describeOrder(c);
  c.method<&RenderUtil::SetRenderQueueToTop,
           [](RenderUtil& order, Node& go, Node* model) { return order.SetRenderQueueToTop(go, model); },
           [](RenderUtil& order, Node& go, Node* model, int aboveValue) {
             return order.SetRenderQueueToTop(go, model, aboveValue);
           }>("SetRenderQueueToTop");
}

void describe(Class<RenderUtility> c) {
  describeOrder(c);
  c.method<&RenderUtility::SetRenderQueueToTop,
           [](RenderUtility& order, Node& go) { return order.SetRenderQueueToTop(go); },
           [](RenderUtility& order, Node& go, Node* model) { return order.SetRenderQueueToTop(go, model); }>(
      "SetRenderQueueToTop");
}

}  // namespace client
