// A stay is cut short at different moments, also while a scene loads. The next one is like the client's first: the
// world looks and sounds the same, and what scripts can read of the classes has its first values. So is the login in
// between.
#include <functional>
#include <set>

#include "app/world_entry.h"
#include "audio/sounds/audio_util.h"
#include "engine/classes/class_info.h"
#include "engine/device/application.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/urls/url_transport.h"
#include "messages/core/movement.h"
#include "picture.h"
#include "records/things/role_data.h"
#include "resources/updates/update_resource_background.h"
#include "tests/answer_from_disk.h"
#include "tests/app/random_play/full_world.h"
#include "world/fps_control.h"

namespace client {
namespace {

// Splits a stay into begin() and end(), so that a test can cut it short at a chosen tick. The
// first stay begins in the constructor with enter(); its role is kept as the model for all later
// ones.
class NextStay : public FullWorld {
 public:
  using Arena::bolt, Arena::lua, Arena::push, Arena::role, Arena::ownId, Arena::update, Arena::changeScene, Arena::tap,
      Arena::ticks;

  NextStay() {
    the<Application>().writableFolder = folder / "data";
    the<Assets>().inBackground = false;
    the<UrlTransport>().script = answerFromDisk;
    enter(R"(function followRoute()
      local route = AutoRouteVO.New()
      route.sceneId, route.absolute = 10300, {17, 23}
      Quellin.WorldMapUtil.endPoint = route
      Quellin.WorldMapUtil.moveTo(route)
    end)");
    the<SettingData>().musicVolume = the<SettingData>().soundVolume = 1;
    the<AudioUtil>().SettingMusic();
    newcomer_ = *role;
  }

  void begin() {
    // A copy, so that nothing an earlier stay changed in its role carries over.
    the<PlayerData>().data = role = std::make_shared<RoleData>(newcomer_);
    the<WorldEntry>().EnterScene();
  }
  Picture end() {  // and what is left at the login
    the<WorldEntry>().ExitScene();
    ticks(2);
    return whatScriptsRead();
  }
  // Waits until the arrival has settled, then joins what is shown with what scripts can read, as a
  // leftover may be visible in just one of them.
  static Picture aWhileLater() {
    ticks(100);
    Picture picture = whatIsShown();
    for (const auto& line : whatScriptsRead()) picture.push_back(line);
    return picture;
  }

 private:
  // Goes through the registered classes and writes down the values that belong to a class rather
  // than an object, for these can be read with a null object and outlive a stay. Values that
  // convert neither to text nor to a flag are left out.
  static Picture whatScriptsRead() {
    // These differ between two stays, or between the login and a stay, without anything being left
    // over.
    const std::set<std::string> changesWithTime{"cur_tick", "ping"}, changesAtTheArrival{"currSceneId", "isExit"};
    Picture values;
    for (const auto source : ClassInfo::all()) {
      const ClassInfo& info = source();
      for (const auto& member : info.members) {
        if (!member.ofClass || !member.get || info.name == "Time") continue;
        if (changesWithTime.contains(member.name) || changesAtTheArrival.contains(member.name)) continue;
        const Value value = member.get(nullptr);
        if (const auto text = value.to<std::string>()) {
          values.push_back(fmt::format("{}.{} = {}", info.name, member.name, *text));
        } else if (const auto flag = value.to<bool>()) {
          values.push_back(fmt::format("{}.{} = {}", info.name, member.name, *flag));
        }
      }
    }
    // From here on come things the class members don't show: a component that may be switched off,
    // the length of the update's list and the size of a table.
    const auto* frameRate = the<Scenes>().find("MainUIRoot/mapClick")->get<FpsControl>();
    values.push_back(fmt::format("the frame rate is watched: {}", frameRate && frameRate->enabled()));
    const size_t files = the<UpdateResourceBackground>().bgUpdateFiles.size();
    values.push_back(fmt::format("the update has {} files left", files));
    values.push_back(fmt::format("skills with a reach of their own: {}", the<PlayerData>().skill_attack_dis.size()));
    return values;
  }

  RoleData newcomer_;
};

struct Story {
  const char* name;
  std::function<void(NextStay&)> happens;
};

const Story stories[] = {
    {"changes the scene",
     [](NextStay& it) {
       // One empty entry makes the list count one file, which would show up as a line in the next
       // picture if it stayed.
       the<UpdateResourceBackground>().bgUpdateFiles = {nullptr};  // all is there, but the update has not ended yet
       AudioUtil::beforeSceneChange();
       it.changeScene(10200);
     }},
    {"follows a route", [](NextStay& it) { it.lua("followRoute()"); }},
    {"gets a longer reach, but no exits",
     [](NextStay& it) {
       // Adds an entry for this skill to the player's own reaches; their number is part of the
       // picture.
       it.update(it.ownId, {.type = 5, .value = 9, .skill_id = it.bolt});
       it.lua("Quellin.ExitEffect.showEffect = false");
     }},
};

// Takes the pictures of the first stay and of the login after it as the measure. Each story is
// then cut short at four moments, and both the login that follows and a whole new stay must match
// them.
TEST_F(NextStay, IsLikeTheFirstWhereverThatWasCutShort) {
  const Picture first = aWhileLater(), atTheLogin = end();
  for (const Story& story : stories) {
    // From leaving in the very tick of the deed, while a scene may still be loading, to 30 ticks
    // later.
    for (const int moment : {0, 1, 3, 30}) {
      begin();
      ticks(30);
      story.happens(*this);
      ticks(moment);
      SCOPED_TRACE(fmt::format("Somebody {}, and leaves {} ticks later", story.name, moment));
      EXPECT_EQ(differences(atTheLogin, end()), "");
      begin();
      EXPECT_EQ(differences(first, aWhileLater()), "");
      // Back to the login, where the next round begins.
      end();
    }
  }
}

}  // namespace
}  // namespace client
