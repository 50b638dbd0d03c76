// The guide's markers and the effects over the whole screen.
#include "app/world_entry.h"
#include "engine/ui/texts/label.h"
#include "tests/combat/effect_world.h"
#include "tests/waiting.h"
#include "world/hud/effect_alert.h"
#include "world/hud/teach_control.h"

using namespace client;

namespace {

class ScreenEffects : public EffectWorld {
 protected:
  // The prefab contents must be in place before enter(), so that the world finds them when an
  // effect is asked for.
  ScreenEffects() {
    for (const char* name : {"a", "b", "rose"}) {
      content[fmt::format("effects/mainUI/{}.prefab", name)] = fmt::format(R"({{"name": "{}"}})", name);
    }
    content["effects/gui_xinshou_zhiyin.prefab"] = R"({"name": "pointer"})";
    addScreen();
    enter();
  }

  static void waitFor(std::string_view name) {  // without time passing
    // Frames of zero length let the load finish while the queue and the lifetime of an effect
    // stand still, so the pass() calls below count exactly.
    waitUntil([&] { return !shown(name).empty(); }, [] { passFrames(1, 0); });
  }
};

TEST_F(ScreenEffects, StartOneAfterAnotherAndStayTenSeconds) {
  useAnotherResourceRoot();
  EffectAlert* first = EffectAlert::show("a");
  ASSERT_TRUE(first);
  first->scale = {640, 1, 1};
  // A null result means that "b" has to wait its turn, not that it was refused: it appears once
  // "a" has had its second.
  EXPECT_FALSE(EffectAlert::show("b"));
  waitFor("a");
  EXPECT_EQ(only("a").parent(), DataUtils::getMainUIGo());
  EXPECT_EQ(only("a").position(), glm::vec3(0, 120, 0));
  EXPECT_EQ(only("a").scale().x, 640);
  EXPECT_TRUE(shown("b").empty());
  pass(1.1);
  waitFor("b");
  pass(7.5);
  EXPECT_EQ(shown("a").size(), 1u);
  // "a" has now lived 1.1 + 7.5 + 3.5 = 12.1 seconds and "b" 11, so both are past ten.
  pass(3.5);
  EXPECT_TRUE(shown("a").empty() && shown("b").empty());
}

TEST_F(ScreenEffects, ThatNeverComeDontBlockTheQueue) {
  EffectAlert::show("a");  // is never answered
  useAnotherResourceRoot();
  EffectAlert::show("missing");
  EffectAlert::show("b");
  pass(10);
  waitFor("b");
  EXPECT_TRUE(shown("a").empty());
}

TEST_F(ScreenEffects, BesideTheQueueMoveItOnAndAllEndWithTheWorld) {
  EffectAlert::show("a");
  useAnotherResourceRoot();
  EffectAlert::show("b");
  // Calling create() directly skips the queue, yet "b" gets its turn after it although "a" never
  // arrives.
  std::make_shared<EffectAlert>()->create("rose");
  waitFor("rose");
  pass(1.1);
  waitFor("b");
  the<WorldEntry>().ExitScene();
  EXPECT_TRUE(shown("rose").empty() && shown("b").empty());
  // A non-null result shows that leaving the scene emptied the queue too.
  EXPECT_TRUE(EffectAlert::show("a"));
}

TEST_F(ScreenEffects, OfTheGuideMarkAnObjectOnceAndOnlyAtItsTitle) {
  useAnotherResourceRoot();
  auto& guide = the<TeachControl>();
  guide.AddPanel(9);  // not there yet
  addMonster(9, start);
  settle();
  guide.AddPanel(8);
  // The monster goes while its marker may still be loading; no second pointer may turn up from
  // that.
  wolf(8)->dispose();
  guide.AddPanel(9);
  waitUntil([] { return !named("pointer").empty(); }, [] { passFrames(1, 0); });
  guide.AddPanel(9);
  const auto pointers = named("pointer");
  ASSERT_EQ(pointers.size(), 1u);
  EXPECT_EQ(pointers[0]->parent()->parent(), &wolf(9)->GetTitle()->node());
  EXPECT_EQ(pointers[0]->parent()->position(), glm::vec3(7, -50, 0));
  guide.RemoveEffect(9);
  EXPECT_TRUE(named("pointer").empty());
}

}  // namespace
