#include "world/hud/boss_skill_bar.h"

#include "core/timers/frame_timer_manager.h"
#include "engine/tween/tweens.h"
#include "engine/ui/widgets/panel.h"
#include "ui/data_utils.h"
#include "ui/ui_create.h"

namespace client {

BossSkillBar* BossSkillBar::instance() { return the<Ref<BossSkillBar>>().get(); }

BossSkillBar& BossSkillBar::getInstance() {
  auto& bar = the<Ref<BossSkillBar>>();
  if (!bar) bar = &UICreate::create<BossSkillBar>(DataUtils::getMainUIGo(), 0, -150, 0);
  return *bar;
}

void BossSkillBar::onStart() {
  node().add<Panel>().setDepth(20);
  skillBarBg = &UICreate::createUISprite(node(), "bossImage2", 0, 0);
  skillBarFg = &UICreate::createUISprite(node(), "boss_skill_bar_fg", 0, 0);
  skillBarFg->setPivot(Pivot::left);
  skillBarFg->setSize(fullWidth, 8);
  skillBarFg->node().setPosition({-58, 9, 0});
  start(total_, time_);
}

void BossSkillBar::start(int t, int time) {
  time_ = time;
  if (time == 0) total_ = t;
  if (!skillBarFg) return;
  const Tick step = Tick::to<&BossSkillBar::progress>(this);
  FrameTimerManager::frames().remove(step);
  the<Tweens>().kill(*skillBarFg);
  width_ = 1;
  skillBarFg->setWidth(width_);
  if (time == 0) return FrameTimerManager::frames().add(isSlow() ? 2 : 1, 0, step);
  Tween& fill = the<Tweens>().width(*skillBarFg, fullWidth, float(time));
  fill.with(Ease::linear).whenComplete(Callback<void()>::to<&BossSkillBar::Finsh>(this));
}

void BossSkillBar::progress() {
  width_ += isSlow() ? 1 : 2;
  if (width_ >= fullWidth || !skillBarFg) return stop();
  skillBarFg->setWidth(width_);
}

// Its job and its tween end with it.
void BossSkillBar::stop() { node().destroy(); }

}  // namespace client
