#include "combat/fights/last_fight_util.h"

#include <utility>

#include "combat/fights/last_effect.h"
#include "core/application/monoo.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/scenes.h"
#include "records/things/an_category.h"
#include "world/registry/thing_util.h"

namespace client {

void LastFightUtil::showLastFightSlowly(float timeScale) {
  isRunning = true;
  Monoo::Instance().SetTimeScale(timeScale);
  rebackSoon();
}

void LastFightUtil::AttackAtKeyPoint(const ThingPlayer* target) {
  if (!target) return;
  Monoo::Instance().SetTimeScale(SlowTime);
  rebackSoon();
}

void LastFightUtil::rebackSoon() { FrameTimerManager::frames().add(30, 1, Tick::to<&reback>()); }

void LastFightUtil::reback() {
  FrameTimer& timer = FrameTimerManager::frames();
  timer.remove(Tick::to<&reback>());
  Monoo::Instance().nowNormalTimeScale();
  if (std::exchange(the<LastFightUtil>().isRunning, false)) timer.add(90, 1, Tick::to<&onDelayDestory>());
}

void LastFightUtil::onDelayDestory() {
  if (Node* effect = the<Scenes>().find(LastEffect::modelNodeName)) effect->destroy();
}

void LastFightUtil::showLastFight(const ThingPlayer& target) {
  auto data = std::make_shared<ActivityData>();
  data->kind = AnKind::ACTIVITY_THING;
  data->roleId = 101010;
  data->setCategory(AnCategory::EFFECT);
  data->setSrcCid("leaguekill");
  data->px = target.currentPoint().x;
  data->py = target.currentPoint().y;
  const auto effect = ThingPlayer::make<LastEffect>();
  effect->setData(std::move(data));
  the<ThingUtil>().add(*effect);
}

}  // namespace client
