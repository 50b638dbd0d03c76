#include "actors/layers/spoor_widget.h"

#include "actors/model/model_effect.h"
#include "actors/player/user_player.h"
#include "core/timers/timer_jobs.h"
#include "engine/scenes/node.h"
#include "engine/scenes/template_asset.h"
#include "records/things/us_data.h"
#include "ui/data_utils.h"

namespace client {

SpoorWidget::SpoorWidget(UserPlayer& owner) : owner_(&owner), standSpoorFX_(std::make_shared<ModelEffect>()) {
  resType = ResourceType::FX;
  setLocalEulerAngles({0, 0, 180});
}

bool SpoorWidget::ownerWalks() const { return owner_ && owner_->isMove(); }

void SpoorWidget::UpdateState() {
  const UsData* user = owner_ ? owner_->usData() : nullptr;
  if (!isActive() || !user) return;
  if (lastSpoorID_ != user->spoorId) {
    const std::string path = user->spoorPath();
    UpdateModel(path, &DataUtils::getThingGo());
    if (!path.empty()) standSpoorFX_->UpdateEffect(path + "0", owner_->avatar());
    lastSpoorID_ = user->spoorId;
  }
  ownerWalks() ? standSpoorFX_->Hide() : standSpoorFX_->SetActive(true);
  const Tick job = Tick::to<&SpoorWidget::RefreshRepeatSpoort>(this);
  if (!ownerWalks()) return stopJob(job);
  RefreshRepeatSpoort();
  startJob(15, 0, job);
}

void SpoorWidget::OnLoad(TemplateAsset& asset) {
  ModelWidget::OnLoad(asset);
  if (!model()) return;
  for (Mark& mark : marks_) {
    Node* copy = &mark == &marks_.front() ? model() : makeCopy(asset);
    if (!copy) return;
    mark = {copy};
    InitModel(*copy, {});
    mark.node->setActive(false);
  }
  step_ = 0;
  if (ownerWalks()) RefreshRepeatSpoort();
}

void SpoorWidget::RefreshRepeatSpoort() {
  Mark& mark = marks_[step_];
  if (!model() || !isActive() || !owner_ || !owner_->avatar()) return;
  step_ = (step_ + 1) % marks_.size();
  if (!mark.node) return;
  mark.placed = true;
  mark.node->setActive(false);  // particles begin anew when they are switched on
  mark.node->setPosition(owner_->avatar()->position());
  mark.node->setActive(true);
}

void SpoorWidget::SetActive(bool isActive) {
  if (std::exchange(isActive_, isActive) == isActive) return;
  for (const Mark& mark : marks_) {
    if (mark.node) mark.node->setActive(isActive && mark.placed && ownerWalks());
  }
  if (isActive) return UpdateState();
  standSpoorFX_->Hide();
  stopJob(Tick::to<&SpoorWidget::RefreshRepeatSpoort>(this));
}

void SpoorWidget::Unload() {
  stopJob(Tick::to<&SpoorWidget::RefreshRepeatSpoort>(this));
  lastSpoorID_ = 0;
  standSpoorFX_->Unload();
  for (const Mark& mark : std::exchange(marks_, {})) {
    if (mark.node) mark.node->destroy();
  }
  ModelWidget::Unload();
}

}  // namespace client
