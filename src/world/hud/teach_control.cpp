#include "world/hud/teach_control.h"

#include "actors/things/thing_player.h"
#include "engine/ui/texts/label.h"
#include "resources/loading/load_manager.h"
#include "resources/url_manager.h"
#include "ui/drawing/sz_ui_manager.h"
#include "ui/ui_create.h"
#include "world/registry/thing_util.h"

namespace client {

class TeachEffect : public Shared {
 public:
  void Init(int64_t selectId) {
    const ThingPlayer* marked = the<ThingUtil>().getThingById(selectId);
    if (!marked || !marked->isInitComplete || !marked->GetTitle()) return;
    targetObj_ = &UICreate::createNode(&marked->GetTitle()->node(), 7, -50, 0);
    url_ = UrlManager::ModelPath(assetName, "effects");
    the<LoadManager>().LoadScenePackage(url_, {.completeFun = whenLoaded()}, 2);
  }

  bool isShown() const { return targetObj_ && !targetObj_->children().empty(); }

  void Destroy() {
    giveBack();
    if (targetObj_) targetObj_->destroy();
  }

 private:
  static constexpr auto assetName = "gui_xinshou_zhiyin";

  void LoadComplete(const std::shared_ptr<LoadParam>& param) {
    const auto* asset = targetObj_ ? dynamic_cast<TemplateAsset*>(param->ABLoad(assetName)) : nullptr;
    if (asset) {
      Node& pointer = asset->nodes.make(targetObj_.get());
      pointer.resetPlace();
      SZUIManager::UpdateChildRenderQueueNow(&pointer, 0, 0);
    }
    giveBack();
  }

  void giveBack() {
    if (!url_.empty()) the<LoadManager>().RemoveResource(std::exchange(url_, {}), whenLoaded(), false);
  }

  LoadManager::DownCompleteDelegate whenLoaded() {
    return LoadManager::DownCompleteDelegate::to<&TeachEffect::LoadComplete>(this);
  }

  Ref<Node> targetObj_;  // the anchor, which goes with the title
  std::string url_;      // until its package is given back
};

void TeachControl::AddPanel(int64_t ID) {
  if (const auto found = markers_.find(ID); found != markers_.end() && found->second->isShown()) return;
  RemoveEffect(ID);
  const auto marker = markers_[ID] = std::make_shared<TeachEffect>();
  marker->Init(ID);
}

void TeachControl::RemoveEffect(int64_t ID) {
  if (const auto marker = markers_.extract(ID)) marker.mapped()->Destroy();
}

void TeachControl::Clean() {
  for (const auto& [id, marker] : std::exchange(markers_, {})) marker->Destroy();
}

}  // namespace client
