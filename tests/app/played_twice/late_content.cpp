// In a new installation most models, effects and sounds arrive while the game is played. Each story is played with all
// of them there, and again for each package that it uses: once that package is slow, once it is missing until the
// background update has ended. Some seconds later nobody can tell which was which.
#include <functional>
#include <set>

#include "app/world_entry.h"
#include "audio/sounds/audio_util.h"
#include "engine/device/application.h"
#include "engine/packages/assets.h"
#include "engine/urls/url_transport.h"
#include "engine/values/json.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "picture.h"
#include "records/items/tool_util.h"
#include "records/things/role_data.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "tests/answer_from_disk.h"
#include "tests/app/random_play/full_world.h"

namespace client {
namespace {

namespace fs = std::filesystem;

// When told of sSceneChange, the script puts the role at (15, 25) of the new scene and reports the
// change back to the client. followRoute() sends the role to a point in scene 10200.
constexpr auto scripts = R"(
  PackData = {GetLeftCountById = function() return 9 end}
  function GDispatchNotifyToLua(name, scene)
    local role = PlayerData.getInstance().data
    role.px, role.py, role.sceneId = 15, 25, tonumber(scene)
    LuaUtil.SceneChange(role.sceneId, true)
  end
  function Main() listen("sSceneChange") end
  function followRoute()
    local route = AutoRouteVO.New()
    route.sceneId, route.absolute = 10200, {17, 23}
    Quellin.WorldMapUtil.endPoint = route
    Quellin.WorldMapUtil.moveTo(route)
  end)";

// Plays a story in one world again and again, with a fresh role each time, and can withhold a
// single package meanwhile. Assets and downloads both ask isSlow(), which also notes the packages
// that a story uses.
class LateContent : public FullWorld {
 public:
  // A slow package exists but is held back; a missing one is moved out of its folder.
  enum class Way { slow, missing };
  struct Story {
    const char* name;
    std::function<void(LateContent&)> happens;
    // It is looked for as a part of the package's path.
    const char* alsoMissing = "none";  // a package to try although an earlier story has used it
  };
  using Arena::cast, Arena::changeScene, Arena::lua, Arena::near, Arena::push, Arena::role, Arena::setHp, Arena::tap,
      Arena::ticks, Arena::userData;

  LateContent() {
    the<Application>().writableFolder = folder / "data";
    // Loads in the background would end at varying moments, and two plays could not be compared.
    the<Assets>().inBackground = false;
    the<Assets>().heldBack = [this](const std::string& path) { return isSlow(path); };
    the<UrlTransport>().script = [this](const UrlRequest& request, UrlAnswer& answer) {
      // The answer to a request for the slow package is left untouched, so it isn't done yet.
      if (!isSlow(fileOfUrl(request.url()))) answerFromDisk(request, answer);
    };
    const Json scenes = Json::parse(content[table("scene")]);
    Json exit = scenes["10100"]["exits"][0];
    // This has to show in `scenes`, which is written back below, so `exit` must refer to the same
    // object and not to a copy. It also has to happen before enter().
    exit.set("posX", 23);  // in view
    content[table("scene")] = scenes.toJson();
    enter(scripts);
    // Sounds are lines of the picture, so both volumes are up.
    the<SettingData>().musicVolume = the<SettingData>().soundVolume = 1;
    the<AudioUtil>().SettingMusic();
    // Each play starts from a copy of this state, whatever the story before did to its role.
    newcomer_ = *role;
  }

  struct Shown {
    Picture soon, inTheEnd;  // after the package has come
  };
  // Leaves the world, drops the unused assets so that packages are needed anew, and plays the
  // story with a new role. The package is withheld from before the arrival until 90 ticks and the
  // story's own have passed. The first picture is taken 10 ticks after its return, the second 100
  // ticks later.
  Shown play(const Story& story, const std::string& package = {}, Way way = Way::slow) {
    the<WorldEntry>().ExitScene();
    ResourceManager::Instance().UnloadUnusedAssets();
    ticks(2);
    the<PlayerData>().data = role = std::make_shared<RoleData>(newcomer_);
    // Throws away the requests made so far, so that those counted at the end belong to this play.
    requests();
    used.clear();
    if (way == Way::missing) fs::rename(package, folder / "lost");
    // With no package named this stays empty and matches no path, so nothing is held back.
    if (way == Way::slow) slow_ = package;

    the<WorldEntry>().EnterScene();
    ticks(30);
    story.happens(*this);
    ticks(60);
    slow_.clear();
    if (way == Way::missing) {
      // The file must be back in its place before the update begins.
      fs::rename(folder / "lost", package);
      the<UpdateResourceBackground>().BeginUpdate();  // there is nothing else to fetch
    }
    ticks(10);
    Shown shown{whatIsShown(), {}};
    ticks(100);
    shown.inTheEnd = whatIsShown();
    // A set, because a wait may change how often something is asked; what counts is whether the
    // server hears of it at all.
    std::set<int> heard;
    for (const auto& request : requests()) heard.insert(request.id);
    for (int id : heard) shown.inTheEnd.push_back(fmt::format("the server hears {}", id));
    return shown;
  }

  void add(int64_t id) { addMonster(id, near).UpdateInView(); }

  std::set<std::string> used;  // the packages of the last story

 private:
  bool isSlow(const std::string& path) {
    // Paths without a file are not noted, as there would be nothing to withhold.
    if (fs::exists(path)) used.insert(path);
    return path == slow_;
  }

  RoleData newcomer_;
  std::string slow_;
};

// The order matters: a package is tried with the first story that uses it, and later ones skip it
// unless they name it in alsoMissing.
const LateContent::Story stories[] = {
    {"enters",
     [](LateContent& it) { it.push(Proto80400106{.effect_id = 1, .effect_sort = 2, .pixel_x = 21, .pixel_y = 22}); }},
    {"meets a wolf that bears a curse",
     [](LateContent& it) {
       it.add(7);
       it.push(Proto80400207{.fighter_id = 7, .status = 3});
     }},
    {"meets somebody well dressed",
     [](LateContent& it) {
       const auto guest = it.userData(7, it.near);
       guest->AddEquipData(ToolUtil::PART_WEAPON, "sword", false);
       guest->AddEquipData(ToolUtil::PART_CLOTH, "robe", false);
       guest->SetMountData(600, 0);
       guest->wingId = guest->cloakId = guest->spoorId = 1;
       guest->wingLvl = 10;
       guest->xianqiId = 3;
       the<ThingUtil>().addUser(guest);
     }},
    {"fights",
     [](LateContent& it) {
       it.add(7);
       it.ticks(10);
       // The comma lets 20 ticks follow each of the three casts.
       for (int skill : {it.missile, it.charge, it.chain}) it.cast(it.ownId, skill, {7}), it.ticks(20);
       it.setHp(7, 0);
     }},
    {"finds something",
     [](LateContent& it) {
       it.push(Proto80400112{
           .drop_id = 7, .goods_type = 1, .item_id = 1, .pixel_x = 21, .pixel_y = 21, .viewer_set = {it.ownId}});
     }},
    {"is followed",
     [](LateContent& it) {
       it.push(Proto80403500{.beauty_id = 7, .beauty_sort = 1, .master_id = it.ownId, .pixel_x = 21, .pixel_y = 21});
     },
     "monster/wolf"},
    {"runs",
     [](LateContent& it) {
       it.role->spd = 3;
       it.tap({19, 23});
     }},
    {"jumps",
     [](LateContent& it) {
       it.tap({21, 17});
     }},
    {"goes elsewhere", [](LateContent& it) { it.changeScene(10200); }},
    {"follows a route",
     [](LateContent& it) {
       it.lua("followRoute()");
       it.ticks(60);
     },
     "chuansongzhen"},
};

TEST_F(LateContent, IsInTheEndAsIfItHadBeenThere) {
  std::set<std::string> tried;
  for (const auto& story : stories) {
    const auto [soon, inTheEnd] = play(story);
    // Soon after the arrival of a package the picture may lag behind, so lines from either moment
    // are allowed then. Something that neither had is a fault.
    Picture inTime = soon;
    inTime.insert(inTime.end(), inTheEnd.begin(), inTheEnd.end());
    // Iterates over a copy, since play() clears and refills `used`.
    for (const std::string& package : std::set(used)) {
      const bool isNew = tried.insert(package).second;
      for (const Way way : {Way::slow, Way::missing}) {
        // A package that was tried before is not tried slow again, and missing only if this story
        // asks for it. "is followed" thus repeats "monster/wolf" as missing, though earlier
        // stories have had it.
        if (!isNew && (way == Way::slow || package.find(story.alsoMissing) == package.npos)) continue;
        const Shown shown = play(story, package, way);
        EXPECT_EQ(differences(inTheEnd, shown.inTheEnd) + whatIsOver(inTime, shown.soon), "")
            << "Somebody " << story.name << ", and the package is " << (way == Way::slow ? "slow: " : "missing: ")
            << package;
      }
    }
  }
}

}  // namespace
}  // namespace client
