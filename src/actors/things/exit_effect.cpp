#include "actors/things/exit_effect.h"

#include "actors/model/utils.h"
#include "actors/own/role_player.h"
#include "combat/skills/fight_config.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/timers/timer_jobs.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "records/role/fu_ben_util.h"
#include "records/things/sc_data.h"
#include "world/scenes/world_map_util.h"

namespace client {
namespace {

struct ExitSwitch {
  bool on = true;
};

// The player may have gone by the time that it is back: the next one can use its skills again, too.
void setAway(RolePlayer* player, bool isAway) {
  the<FightConfig>().forbidSkills(FightConfig::ForbiddenBy::exit, isAway);
  if (player) player->hideRoot(ThingPlayer::RootHiddenBy::exit, isAway);
}

}  // namespace

ExitEffect::ExitEffect() { setLocalEulerAngles({0, 110, 180}); }

bool& ExitEffect::showEffect() { return the<ExitSwitch>().on; }

// ---- the portal

void ExitEffect::onEnterView() {
  if (showEffect()) ThingPlayer::onEnterView();
}

void ExitEffect::OnLoad(TemplateAsset&) {
  const bool isAwaited = std::exchange(isLoading_, false);
  if (!data()) return;
  model()->setActive(showEffect());
  model()->setScale(glm::vec3(1));
  model()->setAngles(localEulerAngles());
  model()->setWorldPosition(Utils::GetGround({data()->px, 0, data()->py}));
  if (isAwaited) receiveOrSendOff();
}

void ExitEffect::OnError() {
  const bool waits = std::exchange(isPlay_, false);
  ThingPlayer::OnError();
  isPlay_ = waits;
  if (!isLoading()) receiveOrSendOff();
}

// The own player also passes without a portal.
void ExitEffect::receiveOrSendOff() {
  if (!data()) return;
  const RolePlayer* player = the<GlobalVar>().player.get();
  if (player && player->currentPoint() == glm::vec2(data()->px, data()->py)) playInto();
  if (std::exchange(isPlay_, false)) depart();
}

void ExitEffect::standOnGround() { Utils::SetGroundPostion(model()); }

void ExitEffect::Unload() {
  if (std::exchange(isPlay_, false)) endDeparture();
  ThingPlayer::Unload();
}

void ExitEffect::showPart(std::string_view name) {
  if (Node* part = model() ? model()->child(name) : nullptr) part->setActive(true);
}

// ---- leaving and arriving

void ExitEffect::playExit() {
  if (!showEffect() || gone()) return;
  departing_ = the<GlobalVar>().player;
  if (departing_) departing_->stopWalking();
  isPlay_ = false;
  if (departing_) setAway(departing_.get(), true);
  if (onEnter) return onEnter(this);

  if (FuBenUtil::isOneWaySending()) {
    startJob(10, 1, Tick::to<&ExitEffect::playOver>(this));
    return changeScene();
  }
  if (!model()) LoadModel();
  isPlay_ = isLoading();
  if (!isPlay_) depart();
}

void ExitEffect::depart() {
  showPart("chuansongUP");
  startJob(10, 1, Tick::to<&ExitEffect::changeScene>(this));
  startJob(30, 1, Tick::to<&ExitEffect::playOver>(this));
}

void ExitEffect::changeScene() {
  const auto* exit = dynamic_cast<const ExitData*>(data().get());
  if (exit) AppFacade::Instance().SendNotification("sSceneChange", exit->targetSceneId);
}

void ExitEffect::playInto() {
  showPart("chuansongDOWN");
  startJob(10, 1, Tick::to<&ExitEffect::playOver>(this));
}

void ExitEffect::endDeparture() {
  if (departing_.given()) setAway(std::exchange(departing_, nullptr).get(), false);
}

void ExitEffect::playOver() {
  endDeparture();
  the<WorldMapUtil>().continueRoute();
  RolePlayer::isExit() = false;
}

void ExitEffect::tearDown() {
  isPlay_ = false;
  stopJob(Tick::to<&ExitEffect::changeScene>(this));
  stopJob(Tick::to<&ExitEffect::playOver>(this));
  ThingPlayer::tearDown();
  endDeparture();
}

void ExitEffect::forgetScripts() {
  onEnter = {};
  ThingPlayer::forgetScripts();
}

void describe(Class<ExitEffect> c) {
  using Self = ExitEffect;
  c.base<ThingPlayer>()
      .maker<&ThingPlayer::make<Self>>()
      .method<&Self::playExit>("playExit")
      .method<&Self::changeScene>("changeScene")
      .method<&Self::playInto>("playInto")
      .classProperty<[] { return Self::showEffect(); }, [](bool show) { Self::showEffect() = show; }>("showEffect")
      .field<&Self::onEnter>("onEnter");
}

}  // namespace client
