#include "ui/buttons/streamer_light.h"

#include "engine/objects/services.h"
#include "engine/space/renderer.h"
#include "resources/loading/load_manager.h"
#include "resources/url_manager.h"
#include "ui/buttons/button.h"

namespace client {
namespace {

constexpr const char* effectName = "gui_tiandibaoku";
std::string url() { return UrlManager::ModelPath(effectName, "effects"); }

struct PackageHolders {
  int count = 0;
};

}  // namespace

void StreamerLight::setShown(bool shown, bool isClockwise) {
  isClockwise_ = isClockwise;
  if (shown == shown_) return;
  shown_ = shown;
  if (effect_) return effect_->setActive(shown);
  if (!shown || holdsPackage_) return;
  holdsPackage_ = true;
  ++the<PackageHolders>().count;
  the<LoadManager>().LoadScenePackage(
      url(), {.completeFun = LoadManager::DownCompleteDelegate::to<&StreamerLight::loaded>(this)}, 2);
}

void StreamerLight::loaded(const std::shared_ptr<LoadParam>& package) {
  auto* stored = dynamic_cast<TemplateAsset*>(package->ABLoad(effectName));
  if (!holdsPackage_ || effect_ || !stored) return;
  auto* button = node().get<Button>();
  glm::ivec2 size = button ? glm::ivec2(button->width, button->height) : glm::ivec2(1);
  effect_ = &stored->nodes.make(&node());
  effect_->setPosition({-1, 1, 0});
  effect_->setScale({size.x, size.y * 12 / 5, 1});
  effect_->setAngles({0, isClockwise_ ? 180 : 0, 0});
  effect_->setActive(shown_);  // it may have been hidden meanwhile
  if (effect_->children().empty()) return;
  Node& first = *effect_->children().front();
  first.resetPlace();
  auto* renderer = first.get<Renderer>();
  if (renderer && renderer->material()) renderer->material()->setRenderQueue(3400);
}

void StreamerLight::Clean() {
  if (effect_) effect_->destroy();
  effect_ = nullptr;
  shown_ = false;
  if (!std::exchange(holdsPackage_, false) || --the<PackageHolders>().count > 0) return;
  the<LoadManager>().RemoveResource(url(), LoadManager::DownCompleteDelegate::to<&StreamerLight::loaded>(this), true);
}

}  // namespace client
