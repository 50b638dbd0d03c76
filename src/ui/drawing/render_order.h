#pragma once
#include <glm/vec4.hpp>

#include "engine/assets/shader.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/raised.h"

namespace engine {
class Material;
class Widget;
}  // namespace engine

namespace client {

// The first render queue above all that a panel draws.
inline int queueAbove(const Panel& panel) { return raised(panel.startingRenderQueue, int(panel.drawCalls().size())); }

// Draws things of the scene between the widgets of the user interface, and clips them to the list that they lie in.
class RenderOrder : public OneOfAKind {
 public:
  Ref<Shader> clipShader;  // for things whose own shader has no variant that clips; none: nothing is clipped

  // `sortingOrder` -1: that of the nearest panel above.
  void SetRenderQueue(Node& go, int renderQueue, int sortingOrder = -1, bool clipFX = true);
  void SetRenderQueueAbovePanel(Node& go, Panel& panel, int aboveValue = 0, bool clipFX = true);

  static Panel* GetTopUIPanel(Node& go);  // the panel that is drawn last in the window of `go`

 protected:
  RenderOrder(const char* areaProperty, bool forgetsView) : areaProperty_(areaProperty), forgetsView_(forgetsView) {}
  ~RenderOrder() = default;

  virtual ScrollView* scrollViewOf(Node& go) const = 0;  // the view that clips `go`
  virtual glm::vec4 CalcClipArea(Node& go) const = 0;    // left, bottom, right, top
  bool toTop(Node& go, Node* modelParent, int aboveValue, bool clipFX);
  static void normalizeDepths(Node& panelGo, int initDepth, int sortingOrder);

  Ref<ScrollView> lastScrollView_;
  int lastRenderQueue_ = 0;

 private:
  void clip(Material& material, glm::vec4 area);

  const char* const areaProperty_;  // the property in which clipping shaders take their area
  const bool forgetsView_;          // whether drawing without clipping resets `lastScrollView_`
};

// The order that client code uses. What lies in a list inside another list is clipped by both.
class RenderUtil final : public RenderOrder {
 public:
  RenderUtil() : RenderOrder("_ClipRange", false) {}
  // False: what `go` should lie above has not been drawn yet.
  bool SetRenderQueueAboveWidget(Node& go, Widget& widget, int aboveValue = 0, bool clipFX = true);
  bool SetRenderQueueToTop(Node& go, Node* modelParent, int aboveValue = 0, bool clipFX = true) {
    return toTop(go, modelParent, aboveValue, clipFX);
  }
  // Numbers the panels' depths anew from `initDepth` on; panels that shared a depth still do. `sortingOrder` -1: each
  // panel's new depth.
  void NormalizePanelDepths(Node& panelGo, int initDepth, int sortingOrder = -1) {
    normalizeDepths(panelGo, initDepth, sortingOrder);
  }

 protected:
  ScrollView* scrollViewOf(Node& go) const override;
  glm::vec4 CalcClipArea(Node& go) const override;
};
void describe(Class<RenderUtil> c);

// The same for shaders that clip in units of the user interface.
class RenderUtility final : public RenderOrder {
 public:
  RenderUtility() : RenderOrder("_Area", true) {}
  bool SetRenderQueueAboveWidget(Node& go, Widget& widget, int aboveValue = 0, bool clipFX = true);
  bool SetRenderQueueToTop(Node& go, Node* modelParent = nullptr, bool clipFX = true) {
    return toTop(go, modelParent, 0, clipFX);
  }
  // `sortingOrder` -1: that of the nearest panel above.
  void NormalizePanelDepths(Node& panelGo, int initDepth, int sortingOrder = -1);

 protected:
  ScrollView* scrollViewOf(Node& go) const override { return go.getAbove<ScrollView>(); }
  glm::vec4 CalcClipArea(Node& go) const override;
};
void describe(Class<RenderUtility> c);

}  // namespace client
