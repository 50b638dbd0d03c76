// A client that is played at random for a long time, by a player, a server and scripts that know no restraint. A seed
// gives the same play each time.
//
//   SEED=7 MINUTES=60 build/test/test_app --gtest_filter='RandomPlay.*'
#include <sanitizer/allocator_interface.h>

#include <functional>
#include <set>

#include "app/world_entry.h"
#include "core/scripts/lua_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/frame/input.h"
#include "engine/frame/time.h"
#include "engine/packages/assets.h"
#include "engine/random.h"
#include "engine/scenes/node_template.h"
#include "engine/sound/audio_source.h"
#include "engine/urls/url_transport.h"
#include "engine/values/json.h"
#include "features/dungeon/fu_ben_proxy.h"
#include "features/guild/faction_proxy.h"
#include "features/league_war/hegemont_proxy.h"
#include "features/marriage/marry_proxy.h"
#include "features/sworn/sworn_proxy.h"
#include "full_world.h"
#include "messages/core/movement.h"
#include "net/msg_util.h"
#include "random_notices.h"
#include "records/fights/skill_const.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "tests/answer_from_disk.h"
#include "tests/sample_folder.h"
#include "tests/setting.h"
#include "tests/ui/count_nodes.h"
#include "tests/waiting.h"
#include "ui/data_utils.h"

namespace client {
namespace {

namespace fs = std::filesystem;

// A stick in the lower left corner, and a mini-map.
constexpr auto hud = R"({"layer": 5, "children": [
  {"name": "stick", "layer": 5, "position": [-568, -320, 0], "children": [
    {"name": "joystick_touch"}, {"name": "joystick_touchBg", "children": [{"name": "joySelect"}]}, {"name": "joyNoSelect"},
    {"name": "joystick_box", "layer": 5, "components": [{"class": "Widget", "depth": 1},
      {"class": "BoxCollider", "center": [150, 100, 0], "size": [300, 200, 0]}]}]},
  {"name": "map", "components": [{"class": "Panel"}, {"class": "MinMapPoint"}], "children": [
    {"name": "Icon", "components": [{"class": "Sprite"}]}, {"name": "Coordinate", "components": [{"class": "Label"}]},
    {"name": "MiNiMapTex", "components": [{"class": "TexturePicture"}]}]}]})";

using Census = std::map<std::string, size_t>;

class RandomPlay : public FullWorld {
 protected:
  RandomPlay() {
    the<Random>().seed(setting("SEED", 1));
    letLoadsBeLate();
    the<Application>().writableFolder = folder / "data";
    enter(readFile(sampleFolder / "../tests/app/random_play/reckless.lua"));
    letScriptsHearEverything();
    newcomer_ = *role;
    for (const auto& [id, handler] : the<MsgUtil>().handlers()) handled_.insert(std::stoi(id));
    for (const auto& file : fs::recursive_directory_iterator(folder / "vhResources/artresources")) {
      if (file.is_regular_file()) packages_.insert(file.path());
    }
    lua("LuaUtil.StartRecord() LuaUtil.ClearAudioClipMemory()");  // the microphone's stand-in stays, and is large
    the<WorldEntry>().ExitScene();
  }
  void TearDown() override {}

  // Plays, leaves the world and counts what is left. Then the same on a visit that is always alike.
  Census stay(int length) {
    play(length);
    if (the<GlobalVar>().gameWorld && dice_.oneIn(2)) {
      recover();
      walkAndAttack();
    }
    leave();
    Census census;
    count("after a stay: ", census);
    comeBack();
    arrive();
    for (int i = 0; i < 2; ++i) settle();  // ambient effects are culled half as often
    count("on a visit: ", census);
    walkAndAttack();
    leave();
    return census;
  }

  std::set<int> asked;  // the ids of requests

 private:
  static void letScriptsHearEverything() {
    auto& mirror = the<AppFacade>().tellScripts;
    mirror = [tell = mirror](std::string_view name, const Value& data, const Value& data2, const Value& data3) {
      the<LuaManager>().CallFunction("listen", {std::string(name)});
      tell(name, data, data2, data3);
    };
  }

  // ---- loads

  void letLoadsBeLate() {
    the<Assets>().inBackground = false;
    the<Assets>().heldBack = [this](const std::string&) { return !dice_.oneIn(lateness_); };
    the<UrlTransport>().script = [this](const UrlRequest& request, UrlAnswer& answer) {
      if (dice_.oneIn(lateness_)) answerFromDisk(request, answer);
    };
  }

  void loseAPackage() {
    findThePackage();
    lost_ = dice_.anyOf(packages_);
    fs::rename(lost_, folder / "lost");
  }
  void findThePackage() {
    if (lost_.empty()) return;
    fs::rename(folder / "lost", std::exchange(lost_, {}));
    the<UpdateResourceBackground>().BeginUpdate();  // which ends, and has brought it
  }

  // ---- the server

  static bool isConnected() { return NetworkManager::Instance().GetConnection()->isConnect(); }
  void reconnect() {
    if (isConnected()) return;
    const int visits = server.visits();
    NetworkManager::Instance().SendConnect("127.0.0.1", server.port());
    waitUntil([&] { return server.visits() > visits; });
  }

  void cutOff() {
    if (!isConnected()) return;
    server.sendToAll("\xff\xff\xff\xff");  // no frame begins so
    waitUntil([] { return !isConnected(); }, [] { NetworkManager::Instance().onFixedStep(); });
  }

  void tell(int id) {
    const int errorCode = dice_.oneIn(20) ? dice_.oneOf({1, -1101}) : 0;
    if (isConnected() && dice_.oneIn(reticence_)) push(id, notices_.bodyOf(id), errorCode);
  }

  void dropSomething() {  // at the player's feet, or a step away
    if (!isConnected() || !the<GlobalVar>().player) return;
    const glm::vec2 place = player().currentPoint() + glm::vec2(dice_.upTo(2), 0);
    const int id = RandomNotices::lastId + 1 + dice_.upTo(3);
    push(Proto80400112{.drop_id = id, .pixel_x = place.x, .pixel_y = place.y, .viewer_set = {ownId}});
  }

  // ---- the player

  // A finger goes down on the stick or anywhere else, wanders, and goes up.
  void moveAFinger() {
    const int which = dice_.oneIn(4);
    auto& finger = fingers_[which];
    if (!finger) {
      finger = dice_.oneIn(2) ? glm::vec2{150, 100} : glm::vec2{dice_.upTo(1135), dice_.upTo(639)};
      return the<Input>().touch(Touch::began, *finger, which);
    }
    if (dice_.oneIn(3)) return lift(which);
    *finger += glm::vec2{dice_.upTo(100) - 50, dice_.upTo(100) - 50};
    the<Input>().touch(Touch::moved, *finger, which);
  }
  void lift(int which) {
    if (auto finger = std::exchange(fingers_[which], {})) the<Input>().touch(Touch::lifted, *finger, which);
  }
  void tapSomething() {  // a scene object, or whatever is in the middle of the screen
    lift(0);
    std::vector<glm::vec2> places{{268 + dice_.upTo(600), 120 + dice_.upTo(400)}};
    the<ThingUtil>().things().each([&](int64_t id, const ThingPlayer& thing) {
      const bool takesTaps = id >= RandomNotices::firstId || thing.data()->kind == AnKind::NPC;
      if (takesTaps && thing.inView && thing.model()) places.push_back(onScreen(thing.currentPoint(), 0.5f));
    });
    const glm::vec2 finger = dice_.anyOf(places);
    for (const auto phase : {Touch::began, Touch::lifted}) the<Input>().touch(phase, finger);
  }

  // ---- a stay

  void act() {
    static constexpr std::array ofFights{80400201, 80400201, 80400202, 80400220};
    static constexpr std::array ofOthers{80400105, 80400210, 80400207, 80400103, 80403500, 80400112};
    const std::pair<int, std::function<void()>> deeds[] = {
        {28, [&] { tell(dice_.anyOf(handled_)); }},
        {18, [&] { tell(dice_.anyOf(ofFights)); }},
        {9, [&] { tell(dice_.anyOf(ofOthers)); }},
        {1, [&] { dropSomething(); }},
        {30, [&] { lua("Reckless.act()"); }},
        {5, [&] { moveAFinger(); }},
        {6, [&] { tapSomething(); }},
        {1, [&] { loseAPackage(); }},
        {2, [&] { dice_.oneIn(10) ? cutOff() : reconnect(); }},
    };
    int left = dice_.upTo(99);
    for (const auto& [weight, deed] : deeds) {
      if ((left -= weight) < 0) return deed();
    }
  }

  void instructScripts(int temper, bool restarts) {
    Value::List requests;
    for (auto list : {FactionProxy::requests(), FuBenProxy::requests(), HegemontProxy::requests(),
                      MarryProxy::requests(), SwornProxy::requests()}) {
      for (const Request& request : list) requests.push_back(request.name);
    }
    lua("Reckless.begin(...)", {dice_.upTo(1'000'000), Table{{"temper", temper},
                                                             {"restarts", restarts},
                                                             {"firstId", RandomNotices::firstId},
                                                             {"lastId", RandomNotices::lastId},
                                                             {"scenes", Value::List(scenes.begin(), scenes.end())},
                                                             {"skills", Value::List(skills.begin(), skills.end())},
                                                             {"requests", requests}}});
  }

  void comeBack() {
    the<PlayerData>().data = role = std::make_shared<RoleData>(newcomer_);
    reconnect();
    if (hud_) hud_->destroy();
    hud_ = &NodeTemplate::from(Json::parse(hud)).make();
    hud_->setParent(DataUtils::getUIRootGo(), false);
    lua("LuaUtil.AddJoystick(...)", {hud_->child("stick")});
    the<WorldEntry>().EnterScene();
    the<TimeManager>().setServerTime(1'000'000);
  }

  // Each stay has a mood of its own: in a calm one things get far, in a wild one nothing gets to its end.
  void play(int length) {
    const int temper = dice_.oneOf({0, 100, 20, 5});
    const bool restarts = dice_.oneIn(4);  // not in all, as that sweeps away what the scripts hold
    lateness_ = dice_.oneOf({1, 3, 15});
    reticence_ = dice_.oneOf({1, 1, 10});
    instructScripts(temper, restarts);
    for (int tick = 0; tick < length; ++tick) {
      if (lua("return not Reckless.hasBegun").as<bool>()) instructScripts(temper, restarts);
      const bool comesBack = !the<GlobalVar>().gameWorld && dice_.oneIn(3);
      guarded("A deed", [&] { comesBack ? comeBack() : act(); });
      ticks(1);
      collectFailures();
    }
    instructScripts(0, false);
    lateness_ = 1;
    findThePackage();
    for (int which : {0, 1}) lift(which);
    lua("Reckless.calmDown()");
    for (const auto& request : server.takeRequests()) asked.insert(request.id);
  }

  // The server and the scripts undo what they have done to the own player. The client has to get over all else.
  void recover() {
    reconnect();
    role->px = start.x, role->py = start.y;
    changeScene(sceneId);
    arrive();
    push(Proto80400222{.state = 0});  // no longer watches a statue
    push(80400212, {});               // nor is stunned
    push(Proto80400228{ownId});       // nor on a wedding cruise
    setHp(ownId, 100);
    update(ownId, {.type = FightConst::SPEED, .value = 100});
    lua("PopupUtil.closeAllWin('', false)");
    settle();
  }

  void walkAndAttack() {
    requests();
    EXPECT_EQ(the<Time>().scale, 1);
    tap(near);
    ticks(30);
    EXPECT_NEAR(player().currentPoint().x, near.x, 0.1);
    addMonster(2, start).UpdateInView();
    finishLoads();
    lua("GlobalVar.selectedId = 2 LuaUtil.UseSkill((...), 0)", {baseSkill});
    ticks(10);
    EXPECT_EQ(requests<Proto10400201>().size(), 1u);
  }

  void leave() {
    the<WorldEntry>().ExitScene();
    if (hud_) hud_->destroy();
    finishLoads();
    passFrames(20, 0.3);
    collectFailures();
  }

  // A notice that doesn't decode, or has a number that is not finite, is refused that way.
  void collectFailures() {
    auto& log = the<Log>();
    const size_t refusals = log.count("the server has sent a number that is not finite") + log.count("bytes announced");
    if (std::exchange(log.failures, 0) != refusals) {
      std::string lines;
      for (const auto& line : log.lines()) lines += line.text + "\n";
      ADD_FAILURE() << lines;
    }
    log.clear();
  }

  // ---- what must not grow

  static void count(const std::string& when, Census& census) {
    the<LuaManager>().LuaGC();
    ResourceManager::Instance().UnloadUnusedAssets();
    ticks(2);
    the<LuaManager>().LuaGC();
    the<Assets>().sweep();
    census[when + "nodes"] = allNodes();
    census[when + "jobs"] = the<FrameTimerManager>().jobs();
    census[when + "handlers"] = the<MsgUtil>().handlers().size();
    census[when + "assets"] = the<Assets>().living().size();
    for (const auto& [path, package] : ResourceManager::Instance().resourceManager.nodes()) {
      if (package->type != ResourceType::Shader) census[when + "holders of packages"] += package->requests;
    }
    census[when + "sources"] = AudioSource::all().size();
    census[when + "script references"] = the<LuaManager>().references();
    census[when + "kilobytes"] = __sanitizer_get_current_allocated_bytes() / 1024;
  }

  Dice dice_{unsigned(setting("SEED", 1))};
  RandomNotices notices_{dice_};
  std::set<int> handled_;
  std::set<fs::path> packages_;
  fs::path lost_;
  int lateness_ = 1;   // a load that could end does so once in so many frames
  int reticence_ = 1;  // the server says one in so many things: under all its blows the player seldom gets to walk
  std::optional<glm::vec2> fingers_[2];
  RoleData newcomer_;
  Ref<Node> hud_;
};

// The room that caches and pools may take.
size_t allowance(std::string_view what) {
  if (what.ends_with("assets")) return 6;  // shaders, the microphone's stand-in, the last recording and the last voice
  return what.ends_with("kilobytes") ? 600 : 0;
}

TEST_F(RandomPlay, NothingFailsAndNothingGrowsFromStayToStay) {
  constexpr int ticksOfAStay = 900;  // half a minute
  const Census first = stay(0);
  for (int number = 1; number <= setting("MINUTES", 6) * 2 && !HasFailure(); ++number) {
    SCOPED_TRACE(fmt::format("stay {}", number));
    for (const auto& [what, count] : stay(ticksOfAStay)) EXPECT_LE(count, first.at(what) + allowance(what)) << what;
  }
  constexpr int walk = 10400109, attack = 10400201, pickUp = 10400002;
  for (int request : {walk, attack, pickUp})
    EXPECT_TRUE(asked.contains(request)) << "the play never got to " << request;
}

}  // namespace
}  // namespace client
