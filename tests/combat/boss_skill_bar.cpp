#include "world/hud/boss_skill_bar.h"

#include "engine/scenes/scenes.h"
#include "engine/ui/widgets/sprite.h"
#include "tests/small_world.h"

using namespace client;

namespace {

class CastBar : public SmallWorld {
 protected:
  static int ticksUntilGone() {
    int count = 0;
    for (; count < 500 && BossSkillBar::instance(); ++count) ticks(1);
    return count;
  }
};

TEST_F(CastBar, FillsInStepsOrInSecondsAndOnlyTheLastFillRuns) {
  enter();
  struct {
    int t, time, ticks;
  } fills[]{{3, 0, 84}, {10, 0, 331}, {3, 5, 152}};
  for (auto before : fills) {
    for (auto fill : fills) {
      BossSkillBar::getInstance().start(before.t, before.time);
      ticks(20);
      EXPECT_GT(BossSkillBar::instance()->skillBarFg->width(), 5);
      BossSkillBar::getInstance().start(fill.t, fill.time);
      EXPECT_EQ(ticksUntilGone(), fill.ticks);
    }
  }
}

TEST_F(CastBar, EndsWithTheUserInterface) {
  enter();
  Node& mainUi = the<Scenes>().make("mainUI");
  EXPECT_EQ(BossSkillBar::getInstance().node().parent(), &mainUi);
  ticks(5);
  mainUi.destroy();
  EXPECT_FALSE(BossSkillBar::instance());
  ticks(5);
}

}  // namespace
