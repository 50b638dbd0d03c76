// A client that is played at random for a long time, by a player, a server and scripts that know no restraint.
//
//   SEED=7 MINUTES=60 build/test/test_app --gtest_filter='RandomPlay.*'
#include <cstdlib>
#include <functional>
#include <limits>
#include <random>
#include <set>

#include "app/world_entry.h"
#include "core/application/game_manager.h"
#include "core/scripts/lua_manager.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/frame/input.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/sound/audio_source.h"
#include "features/requests.h"
#include "net/msg_util.h"
#include "resources/resource_manager.h"
#include "tests/combat/arena.h"
#include "ui/hud/joystick.h"
#include "world/game_world.h"

namespace client {
namespace {

// A text that is no number counts as 0, as atoi has it.
int setting(const char* name, int otherwise) { return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise; }

// Makes nearly every hook call the global Meddle, which letHooksMeddle() sets later; until then
// the hooks do nothing. It is looked up at each call, so it can be set anew without touching the
// hooks. Selecting and attacking work as far as the player needs them to fight.
constexpr auto recklessHooks = R"(
  local function meddle() if Meddle then Meddle() end end
  for table, names in pairs {
    AnimalModel = "OnLoad OnClick OnDestroy IsShield", DropItemModel = "OnLoad",
    PlayerModel = "OnStartMove OnStopMove Attacked OnReachTarget",
    UserModel = "OnLoad OnClick OnDestroy IsShield SetAction RefreshFightState RefreshMountState"} do
    for name in names:gmatch("%a+") do _G[table][name] = meddle end
  end
  GOpenLuaWindow, GDispatchNotifyToLua = meddle, meddle
  for name in ("GAME_FightNumber GAME_OperateAlert GAME_LeaveMap SkillCool"):gmatch("%S+") do listen(name) end
  function ModelSelection.SelectModel(it, selected)
    GlobalVar.selectedId = selected and it.data and it.data.roleId or 0
    meddle()
  end
  function FightControl.CanAttack(it) return it.data and it.data.kind == 2 and not it.isDead end
  function HookControl.Attack()
    local target = ThingUtil.getThingById(GlobalVar.selectedId)
    if target and FightControl.CanAttack(target) then HookControl.Instance:UseSkill(target, 0) end
  end)";

// Plays stays in which a random deed happens at each tick: a notice of the server, a touch, a
// skill, a window or an interruption. Notices are filled in by their descriptions, so new message
// classes take part by themselves. Errors are gathered from the log along the way, and census()
// counts what is alive between stays. All choices come from one generator.
class RandomPlay : public Arena {
 protected:
  static constexpr int lastId = 12;  // of scene objects

  RandomPlay() {
    // Adds skill 411100004, which someSkill() picks besides those of the arena. Content has to be
    // complete before enter().
    setSkills(
        R"(, "411100004": {"distance": 5, "actionState": 2, "effect_id": [1, 1, 1, 1], "move_speed": 30, "injuryEffect": ["1"]})");
    for (const char* name : {"1", "2", "deadsmoke"}) content[effect(std::string("fight/") + name)] = "{}";
    content[table("role")] = content[table("subRole")] = "curse";
    addScene(10200);
    addScreen();
    enter(recklessHooks);
  }
  void TearDown() override {}

  // From 0 to `last`, both included. `last` must not be -1, as the remainder of a division by 0 is
  // undefined; a choice from a list therefore needs at least one entry.
  int upTo(int last) { return int(random_() % unsigned(last + 1)); }
  bool oneIn(int count) { return upTo(count - 1) == 0; }
  template <class T>
  T oneOf(std::initializer_list<T> values) {
    return values.begin()[upTo(int(values.size()) - 1)];
  }
  // Up to 6 units from the start along each axis, in steps of 0.1.
  glm::vec2 somewhere() { return start + glm::vec2(upTo(120) - 60, upTo(120) - 60) / 10.0f; }
  int someSkill() { return oneOf({baseSkill, bolt, storm, bite, 411100004}); }

  // ---- the server

  int64_t integerFor(std::string_view field, bool isLong) {
    // In a wild notice a third of the integers are extreme. In a 32-bit field INT64_MAX is cut
    // down to -1.
    if (isWild_ && oneIn(3)) return oneOf<int64_t>({-1, INT32_MAX, INT32_MIN, INT64_MAX, 100'000});
    // The field's name gives a fitting value, since arbitrary numbers would rarely name a skill or
    // a scene that exists.
    if (field.find("skill") != field.npos) return someSkill();
    if (field.find("scene") != field.npos) return oneOf({sceneId, 10200});
    // Long numbers are taken for ids of scene objects, 0 to 12, so that notices often concern
    // something that is there.
    return isLong ? upTo(lastId) : oneOf({0, 1, 1, 2, 3, 4, 20, 100});
  }

  void fillValue(const ProtoField& field, void* value) {
    constexpr float endless = std::numeric_limits<float>::infinity();
    // Infinity minus infinity gives NaN, which the client must withstand as well.
    const float number = isWild_ && oneIn(3) ? oneOf({endless, endless - endless, -1e30f, 0.0f}) : somewhere().x;
    switch (field.type) {
      using enum ProtoType;
      case int32:
      case uint32:
        *static_cast<int32_t*>(value) = int32_t(integerFor(field.name, false));
        break;
      case int64:
      case uint64:
        *static_cast<int64_t*>(value) = integerFor(field.name, true);
        break;
      case float32:
        *static_cast<float*>(value) = number;
        break;
      case float64:
        *static_cast<double*>(value) = number;
        break;
      case boolean:
        *static_cast<bool*>(value) = oneIn(2);
        break;
      case text:
      case bytes:
        *static_cast<std::string*>(value) = oneOf({"", "1", "名字", "[ff0000]{0}", "../x"});
        break;
      case record:
        // Records within records are filled the same way, by the description of their own fields.
        fill(field.record(), value);
        break;
    }
  }

  void fill(const ProtoClass& type, void* object) {
    for (const ProtoField& field : type.fields) {
      if (!field.repeated) fillValue(field, field.in(object));
      // Lists get none to three entries; each is appended first and then filled in place.
      for (int count = field.repeated ? upTo(3) : 0; count > 0; --count) {
        fillValue(field, field.in<AnyProtoList>(object).append(1, *field.values));
      }
    }
  }

  // False when the client has no handler for it.
  bool tell(const ProtoClass& type) {
    // One notice in four is wild: its numbers may be extreme, and one in three of those also has a
    // byte overwritten, so that it may not decode.
    isWild_ = oneIn(4);
    const ProtoMessage message(type);
    fill(type, message.object());
    std::string body = ProtoFactory::serialize(message);
    if (isWild_ && !body.empty() && oneIn(3)) body[upTo(int(body.size()) - 1)] = char(upTo(255));
    // callFunc() takes the packet without the first four bytes of the frame.
    const ByteCode packet(GameServer::frame(type.id(), oneIn(20), body).substr(4));
    // If the handler throws, nothing is assigned and the class still counts as handled, so act()
    // goes on sending it.
    bool handled = true;
    guarded(type.name, [&] { handled = the<MsgUtil>().callFunc(std::to_string(type.id()), packet); });
    return handled;
  }

  // Finds out which notices have a handler, from which act() then chooses; it has to run before
  // the first stay. Requests of the client, such as 10400108, have ids below the limit.
  void tellEverythingOnce() {
    handled_.clear();
    for (const ProtoClass* type : ProtoFactory::classes) {
      if (type->id() >= 50'000'000 && tell(*type)) handled_.push_back(type);
    }
  }

  // ---- what may happen at any time, also inside a hook

  void meddle() {
    // Without a world there is nothing to leave or remove; stay() enters again at its next tick.
    if (!the<GlobalVar>().gameWorld) return;
    // Of 31 equally likely numbers, three leave the world, change the scene or start the client
    // anew. The other 28 remove an object with an id from 2 to 12.
    switch (upTo(30)) {
      case 0:
        return the<WorldEntry>().ExitScene();
      case 1:
        return changeScene(oneOf({sceneId, 10200}));
      case 2:
        return GameManager::Instance().Reload();
      default:
        the<ThingUtil>().removeThing(2 + upTo(lastId - 2), oneIn(2));
    }
  }

  void letHooksMeddle() {
    lua("Meddle = ...", {Callback<void()>([this] {
          // Checked at the time of the call, so stay() can quiet hooks that are already set.
          if (mayMeddle_ && oneIn(30)) meddle();
        })});
  }

  void act() {
    const int id = 2 + upTo(lastId - 2);
    const std::pair<int, std::function<void()>> deeds[] = {
        {40, [&] { tell(*handled_[upTo(int(handled_.size()) - 1)]); }},
        {15,
         [&] {
           tell(*oneOf({&Proto80400201::protoClass, &Proto80400202::protoClass, &Proto80400220::protoClass}));
         }},
        {6,
         [&] {
           const auto data = monsterData(id, somewhere());
           data->cid = oneOf({"wolf", "wolf", "missing"});
           data->deadType = upTo(5);
           the<ThingUtil>().addAnimal(data).UpdateInView();
         }},
        {4, [&] { addUser(id, somewhere()).UpdateInView(); }},
        {8,
         [&] {
           const glm::vec2 finger(upTo(1135), upTo(639));
           for (const auto phase : {Touch::began, Touch::lifted}) the<Input>().touch(phase, finger);
         }},
        {4, [&] { Joystick::position() = oneIn(2) ? (somewhere() - start) / 8.0f : glm::vec2(0); }},
        {6,
         [&] {
           lua("GlobalVar.selectedId = select(2, ...) LuaUtil.UseSkill((...), 0)", {someSkill(), id});
         }},
        {1,
         [&] {
           lua("GlobalVar.hooking = ... HookControl.Instance[... and 'Start' or 'Stop'](HookControl.Instance)",
               {oneIn(2)});
         }},
        {1,
         [&] {
           (oneIn(2) ? closeWindow("test", 0) : openWindow(oneOf({"test", "EditWishWindow"}), 0));
         }},
        {1,
         [&] {
           // A weight of 1 in 90 and one chance in ten make about one lost connection in 900
           // ticks, or in two stays.
           if (oneIn(10)) NetworkManager::Instance().OnDisconnect(0);
         }},
        {1, [&] { meddle(); }},
        {3, [&] { finishLoads(); }},  // else they come when they come
    };
    // The weights add up to 90, so this is 0 to 89; a new deed or weight has to change it too.
    // With 60, 40 and 15 are taken off, 5 is left, and the third deed with its weight of 6 is
    // chosen.
    int left = upTo(89);
    for (const auto& [weight, deed] : deeds) {
      if ((left -= weight) < 0) return deed();
    }
  }

  // ---- a stay

  void comeBack() {
    // The role is the same object in each stay and may have died or wandered off, so its place and
    // health are set back.
    role->sceneId = sceneId;
    role->px = start.x, role->py = start.y;
    role->hp = role->maxHp = 100;
    the<PlayerData>().data = role;
    // A deed may have cut the connection, which would leave the new stay without a server.
    if (NetworkManager::Instance().GetConnectionCount() == 0) {
      NetworkManager::Instance().SendConnect("127.0.0.1", server.port());
    }
    the<WorldEntry>().EnterScene();
  }

  // Plays for the given number of ticks, entering the world whenever there is none, and ends at
  // the login with everything at rest, so that census() can compare one stay with another.
  void stay(int length) {
    mayMeddle_ = true;
    for (int tick = 0; tick < length; ++tick) {
      if (!the<GlobalVar>().gameWorld) comeBack();
      // A reload takes Meddle away with the old scripts; it is set again at most 30 ticks later.
      if (tick % 30 == 0) letHooksMeddle();  // also those of scripts that have started anew
      guarded("A deed", [&] { act(); });
      ticks(1);
      collectFailures();
    }
    // No hook may interfere with the last exit, or the count after it would depend on chance.
    mayMeddle_ = false;
    // The position is shared by all stays and would keep the role walking in the next one.
    Joystick::position() = {};
    the<WorldEntry>().ExitScene();
    finishLoads();
    passFrames(20, 0.3);
    for (const auto& request : server.takeRequests()) ++asked[request.id];
    collectFailures();
  }

  // A notice that doesn't decode, or has a number that is not finite, is refused that way.
  void collectFailures() {
    auto& log = the<Log>();
    // More failures than such refusals means that something else went wrong. Then all error lines
    // are kept, the refusals among them.
    if (std::exchange(log.failures, 0) > log.count("not finite") + log.count("bytes announced")) {
      for (const auto& line : log.lines()) {
        // A set of shortened lines reports a repeated failure once.
        if (line.level == LogLevel::error) failures.insert(line.text.substr(0, 200));
      }
    }
    log.clear();
  }

  static size_t nodesOf(const Node& node) {
    size_t count = 1;
    for (const auto& child : node.children()) count += nodesOf(*child);
    return count;
  }
  static std::map<std::string, size_t> census() {
    // The scripts' garbage goes first, for it may hold on to objects and assets that the following
    // steps could not free otherwise. The ticks let pending removals happen before the sweep.
    the<LuaManager>().LuaGC();
    ResourceManager::Instance().UnloadUnusedAssets();
    ticks(2);
    the<Assets>().sweep();
    size_t nodes = 0;
    for (const auto& root : the<Scenes>().roots()) nodes += nodesOf(*root);
    return {{"nodes", nodes},
            {"jobs", FrameTimerManager::frames().size()},
            {"assets", the<Assets>().living().size()},
            {"sources", AudioSource::all().size()},
            {"script kilobytes", size_t(lua("return collectgarbage('count') // 1").as<int>())}};
  }

  std::set<std::string> failures;
  std::map<int, int> asked;  // how often, by the id of the request

 private:
  // The same seed gives the same sequence of choices, so a failure can be sought again with its
  // SEED.
  std::mt19937 random_{unsigned(setting("SEED", 1))};
  std::vector<const ProtoClass*> handled_;
  bool isWild_ = false, mayMeddle_ = false;
};

TEST_F(RandomPlay, NothingFailsAndNothingGrowsFromStayToStay) {
  constexpr int ticksOfAStay = 450;
  tellEverythingOnce();
  // The first stay is the measure, as by then whatever is loaded once and kept has been loaded.
  stay(ticksOfAStay);
  const auto first = census();
  // Four stays of 450 ticks make a minute at 30 ticks a second. With 4 minutes that is 16 stays:
  // the one above and 15 here.
  for (int stays = setting("MINUTES", 4) * 4; stays > 1 && !HasFailure(); --stays) {
    stay(ticksOfAStay);
    for (const auto& [what, count] : census()) {
      EXPECT_LE(count, first.at(what) + (what == "script kilobytes" ? 40 : 0)) << what;  // its tables keep their room
    }
  }
  EXPECT_TRUE(asked.contains(10400108) && asked.contains(10400201)) << "the player has walked and fought";
  for (auto& line : failures) ADD_FAILURE() << line;
}

using LeavingTheWorld = SmallWorld;

TEST_F(LeavingTheWorld, AgainFromAHookLeavesNoObjectBehind) {
  // The hook starts another exit while the first is still taking the monsters away, so the removal
  // is entered again in the middle of its work.
  enter("function AnimalModel.OnDestroy() GameManager.Instance:ExitScene() end");
  for (int id : {7, 8, 9}) addMonster(id, start);
  settle();
  const auto& things = the<ThingUtil>();
  // These references turn false once their nodes are gone. They are taken before the exit, as the
  // objects can't be found by id afterwards.
  const Ref<Node> second = things.getThingById(8)->avatar(), third = things.getThingById(9)->avatar();
  ASSERT_TRUE(second && third);
  the<WorldEntry>().ExitScene();
  ticks(2);
  EXPECT_FALSE(second || third);
}

}  // namespace
}  // namespace client
