#include "world/hud/effect_alert.h"

#include <deque>
#include <vector>

#include "core/timers/frame_timer_manager.h"
#include "engine/objects/services.h"
#include "resources/loading/load_manager.h"
#include "resources/url_manager.h"
#include "ui/data_utils.h"
#include "ui/drawing/sz_ui_manager.h"

namespace client {
namespace {

struct EffectAlerts {
  std::deque<std::string> queue;                      // ids; the first has been started …
  Ref<EffectAlert> first;                             // … as this one
  std::vector<std::shared_ptr<EffectAlert>> running;  // all that load or are shown
};

TimerFrame& alertTimer() { return FrameTimerManager::seconds(); }

}  // namespace

// ---- the queue

EffectAlert* EffectAlert::show(std::string id) {
  auto& queue = the<EffectAlerts>().queue;
  queue.push_back(std::move(id));
  return queue.size() == 1 ? play() : nullptr;
}

EffectAlert* EffectAlert::play() {
  auto& alerts = the<EffectAlerts>();
  const auto alert = std::make_shared<EffectAlert>();
  alerts.first = alert.get();
  alert->create(alerts.queue.front());
  return alert.get();
}

void EffectAlert::next() {
  auto& alerts = the<EffectAlerts>();
  alerts.first = nullptr;
  if (!alerts.queue.empty()) alerts.queue.pop_front();
  if (!alerts.queue.empty()) play();
}

void EffectAlert::endAll() {
  for (const auto& alert : std::exchange(the<EffectAlerts>(), {}).running) alert->destroy();
}

// ---- one alert

void EffectAlert::create(std::string id) {
  constexpr int patience = 9;  // steps of a little more than a second: the loader leaves some requests unanswered
  name_ = std::move(id);
  url_ = UrlManager::ModelPath(name_, "effects/mainUI");
  the<EffectAlerts>().running.push_back(share(this));
  alertTimer().add(patience, 1, Tick::to<&EffectAlert::giveUp>(this));
  const LoadRequest::ErrorDelegate failed(this, [this](const LoadRequest&) { giveUp(); });
  the<LoadManager>().LoadScenePackage(url_, {.completeFun = whenLoaded(), .errorFun = failed}, 2);
}

LoadManager::DownCompleteDelegate EffectAlert::whenLoaded() {
  return LoadManager::DownCompleteDelegate::to<&EffectAlert::loadBodyComplete>(this);
}

void EffectAlert::loadBodyComplete(const std::shared_ptr<LoadParam>& param) {
  const auto* asset = dynamic_cast<TemplateAsset*>(param->ABLoad(name_));
  if (!asset) return giveUp();
  alertTimer().remove(Tick::to<&EffectAlert::giveUp>(this));
  alertTimer().add(10, 1, Tick::to<&EffectAlert::destroy>(this));
  alertTimer().add(1, 1, Tick::to<&EffectAlert::next>(this));
  Node& effect = asset->nodes.make(DataUtils::getMainUIGo());
  effect_ = &effect;
  effect.setScale(scale);
  effect.setPosition({0, y, 0});
  SZUIManager::UpdateChildRenderQueueNow(&effect, 0, 0);
}

void EffectAlert::giveUp() {
  destroy();
  if (the<EffectAlerts>().first == this) next();
}

void EffectAlert::destroy() {
  const auto kept = share(this);
  std::erase(the<EffectAlerts>().running, kept);
  alertTimer().remove(Tick::to<&EffectAlert::giveUp>(this));
  alertTimer().remove(Tick::to<&EffectAlert::destroy>(this));
  alertTimer().remove(Tick::to<&EffectAlert::next>(this));
  if (effect_) effect_->destroy();
  the<LoadManager>().RemoveResource(url_, whenLoaded(), true);
}

}  // namespace client
