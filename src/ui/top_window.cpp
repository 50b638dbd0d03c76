#include "ui/top_window.h"

#include <algorithm>

#include "engine/assets/template_asset.h"
#include "engine/scenes.h"
#include "engine/ui/panel.h"
#include "resources/packages/resource_manager_ab.h"

namespace client {
namespace {

// Panels that shared a depth still do.
void NormalizePanelDepths(Node& window, int depth) {
  auto panels = window.getBelow<Panel>(true);
  std::stable_sort(panels.begin(), panels.end(), [](Panel* a, Panel* b) { return a->depth() < b->depth(); });
  Panel* above = window.parent() ? window.parent()->getAbove<Panel>() : nullptr;
  int highest = panels.empty() ? 0 : panels[0]->depth();
  for (Panel* panel : panels) {
    if (panel->depth() > highest) ++depth;
    highest = panel->depth();
    panel->setDepth(depth);
    panel->sortingOrder = above ? above->sortingOrder : depth;
  }
}

}  // namespace

Node& makeTopWindow(ResourceManagerAB& packages, const std::string& path, int depth) {
  auto& scenes = the<Scenes>();
  auto* stored = dynamic_cast<TemplateAsset*>(packages.LoadSync(path, ResourceType::UI));
  Node& window = stored ? stored->nodes.make() : scenes.make(path);
  window.setParent(scenes.find("MainUIRoot/MainUILayer5"), false);
  window.setPosition({0, 0, 0});
  window.setAngles({0, 0, 0});
  window.setScale({1, 1, 1});
  NormalizePanelDepths(window, depth);
  return window;
}

}  // namespace client
