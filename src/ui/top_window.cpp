#include "ui/top_window.h"

#include "engine/scenes/scenes.h"
#include "engine/scenes/template_asset.h"
#include "resources/packages/resource_manager_ab.h"
#include "ui/drawing/render_order.h"

namespace client {
Node& makeTopWindow(ResourceManagerAB& packages, const std::string& path, int depth) {
  auto& scenes = the<Scenes>();
  auto* stored = dynamic_cast<TemplateAsset*>(packages.LoadSync(path, ResourceType::UI));
  Node& window = stored ? stored->nodes.make() : scenes.make(path);
  window.setParent(scenes.find("MainUIRoot/MainUILayer5"), false);
  window.resetPlace();
  the<RenderUtility>().NormalizePanelDepths(window, depth);
  return window;
}

}  // namespace client
