#include "ui/drawing/sz_ui_manager.h"

#include <algorithm>

#include "core/timers/frame_timer_manager.h"
#include "engine/space/renderer.h"
#include "engine/ui/widgets/widget.h"
#include "ui/drawing/render_order.h"
#include "ui/widget_helpers.h"
#include "ui/windows/main_win_util.h"

namespace client {
namespace {

void draw(Node& go, int queue, bool alsoOff) {
  for (Renderer* renderer : go.getBelow<Renderer>(alsoOff)) {
    for (auto& material : renderer->materials()) material->setRenderQueue(queue);
  }
}

}  // namespace

// ---- once

void SZUIManager::UpdateChildRenderQueueNow(Node* go, int d_value, int renderQueue) {
  if (!go) return;
  if (renderQueue < 1) {
    Panel* top = topPanelOfWindow(go);
    if (!top) return;
    renderQueue = raised(queueAbove(*top), d_value);
  }
  draw(*go, renderQueue, true);
}

void SZUIManager::UpdateChildRenderQueueNowAll(Node* go, int d_value, int renderQueue) {
  Panel* panel = go ? go->getAbove<Panel>() : nullptr;
  if (panel) draw(*go, renderQueue < 1 ? raised(queueAbove(*panel), d_value) : renderQueue, true);
}

void SZUIManager::UpdateRQAboveWidget(Widget& widget, int renderDepthAbove) {
  UpdateChildRenderQueueNow(&widget.node(), 0, raised(widget.renderQueue(), renderDepthAbove));
}

int SZUIManager::getRenderQueue(const Node& go) {
  auto* panel = go.getAbove<Panel>();
  return panel ? queueAbove(*panel) : MainWinUtil::NORMAL_READERQ;
}

// ---- again and again

void SZUIManager::AddOrResert(Node* go, int d_value, int id, bool isNow) {
  if (!go) return;
  const int known = GetId(go);
  if (id == -1) id = known == -1 ? nextId_++ : known;
  if (known != id) szDir_.erase(known);
  SZ_Data& data = szDir_[id] = {go, d_value, go->getAbove<Panel>()};
  if (isNow) UpdateChildRenderQueue(data);
  FrameTimerManager::frames().add(5, 0,
                                  ::client::Tick::to<&SZUIManager::Tick>(this));  // leaving the game world drops it
}

int SZUIManager::GetId(const Node* go) const {
  auto found = std::find_if(szDir_.begin(), szDir_.end(), [&](auto& entry) { return entry.second.go == go; });
  return found == szDir_.end() ? -1 : found->first;
}

SZUIManager::SZ_Data* SZUIManager::GetData(const Node* go) {
  auto found = szDir_.find(GetId(go));
  return found == szDir_.end() ? nullptr : &found->second;
}

void SZUIManager::Resert(int id) {
  auto found = szDir_.find(id);
  if (found != szDir_.end()) found->second.oldRenderQueue = SZ_Data::unknownQueue;
}

void SZUIManager::Remove(int id) {
  szDir_.erase(id);
  if (szDir_.empty()) ClearAll();
}

void SZUIManager::ClearAll() {
  szDir_.clear();
  FrameTimerManager::frames().remove(::client::Tick::to<&SZUIManager::Tick>(this));
}

// Looks after one of 13 parts of the registered nodes at a time.
void SZUIManager::Tick() {
  constexpr int parts = 13;
  std::erase_if(szDir_, [](auto& entry) { return !entry.second.go; });
  for (auto& [id, data] : szDir_) {
    if ((id % parts + parts) % parts == each_index_ && data.go->activeInHierarchy()) UpdateChildRenderQueue(data);
  }
  each_index_ = (each_index_ + 1) % parts;
  if (szDir_.empty()) ClearAll();
}

void SZUIManager::UpdateChildRenderQueue(SZ_Data& data) {
  if (!data.panel) return;
  const int queue = raised(queueAbove(*data.panel), data.d_value);
  if (std::exchange(data.oldRenderQueue, queue) != queue) draw(*data.go, queue, false);
}

}  // namespace client
