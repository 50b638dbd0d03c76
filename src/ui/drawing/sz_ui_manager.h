#pragma once
#include <map>

#include "engine/scenes/node.h"
#include "engine/ui/widgets/panel.h"

namespace engine {
class Widget;
}

namespace client {

// Draws models and effects inside the user interface just above the panel that they lie on: once, or again and again
// for those that are registered.
class SZUIManager : public Object {
 public:
  // `renderQueue` less than 1: above the top panel of the window.
  static void UpdateChildRenderQueueNow(Node* go, int d_value, int renderQueue);
  // `renderQueue` less than 1: above the nearest panel.
  static void UpdateChildRenderQueueNowAll(Node* go, int d_value, int renderQueue);
  static void UpdateRQAboveWidget(Widget& widget, int renderDepthAbove);
  static int getRenderQueue(const Node& go);  // the first one above the nearest panel

  // ---- registered nodes: every 65 steps each follows the render queue of its panel

  struct SZ_Data {
    static constexpr int unknownQueue = -9999;
    Ref<Node> go;
    int d_value;
    Ref<Panel> panel;
    int oldRenderQueue = unknownQueue;
  };
  void AddOrResert(Node* go, int d_value, int id = -1, bool isNow = false);
  int GetId(const Node* go) const;  // -1 when it is unknown
  SZ_Data* GetData(const Node* go);
  void Resert(int id);  // sets the render queue at the node's next turn even if the panel's has not changed
  void Resert(const Node* go) { Resert(GetId(go)); }
  void Remove(int id);
  void ClearAll();

 private:
  void Tick();
  static void UpdateChildRenderQueue(SZ_Data& data);

  std::map<int, SZ_Data> szDir_;
  int nextId_ = 10000;
  int each_index_ = 0;
};

}  // namespace client
