// The own player does something, something interrupts it, and some seconds pass without help. Then the player stands
// where the server has it, and the game goes on.
//
//   ALL=1 build/test/test_app --gtest_filter='OwnPlayer.*'     all cases, not only a share of them
//   CASE=17 build/test/test_app --gtest_filter='OwnPlayer.*'
#include <functional>

#include "actors/things/drop_item_thing.h"
#include "app/world_entry.h"
#include "combat/auto_battle/hook_control.h"
#include "engine/frame/input.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node_template.h"
#include "engine/values/json.h"
#include "messages/core/movement.h"
#include "messages/core/scene_misc.h"
#include "tests/app/random_play/full_world.h"
#include "tests/setting.h"
#include "ui/data_utils.h"
#include "what_holds.h"
#include "world/game_world.h"

namespace client {
namespace {

constexpr auto stickParts = R"({"layer": 5, "position": [-568, -320, 0], "children": [
  {"name": "joystick_touch"}, {"name": "joystick_touchBg", "children": [{"name": "joySelect"}]}, {"name": "joyNoSelect"},
  {"name": "joystick_box", "layer": 5, "components": [{"class": "Widget", "depth": 1},
    {"class": "BoxCollider", "center": [150, 100, 0], "size": [300, 200, 0]}]}]})";

// Scripts that attack, collect and pick up, and note what should not arrive.
constexpr auto scripts = R"(
  WorldMapUtil = Quellin.WorldMapUtil
  PackData = {GetLeftCountById = function() return 9 end}
  local own, bar = function() return GlobalVar.player end, nil
  local reach = {[1] = 7, [2] = 7, [3] = 2.1, [4] = 3.6, [5] = 3.1, [7] = 1.1, [11] = 7}
  function PlayerModel.OnReachTarget(player, moveType)
    local at, target = player.currentPoint, player.targetPoint
    local off = math.sqrt((at.x - target.x) ^ 2 + (at.y - target.y) ^ 2)
    if player.isDead then note("arrives dead") end
    if off > (reach[moveType] or 0) + 0.2 then note("arrives", off, "away, with move type", moveType) end
  end

  local function endBar()
    local callback = bar
    bar = nil
    if callback and own() and own().actionType == 7 then own():SetAction(0, 1, false) end
    return callback
  end
  function GDispatchNotifyToLua(name, body)
    if name == "ShowCollect" then
      local mine = body.callBack
      bar = mine
      LuaLooper.Instance:callLater(function() if bar == mine then endBar()() end end, body.totalSec)
    elseif name == "CloseCollect" then
      endBar()
    elseif name == "sSceneChange" then
      PlayerData.getInstance().data.px, PlayerData.getInstance().data.py = 31, 31
      PlayerData.getInstance().data.sceneId = tonumber(body)
      hasLeft = true
      LuaUtil.SceneChange(tonumber(body), true)
    end
  end
  function Main() for _, name in ipairs {"ShowCollect", "CloseCollect", "sSceneChange"} do listen(name) end end

  function HookControl.Attack()
    for _, it in pairs(ThingUtil.things()) do
      if FightControl.CanAttack(it) then return HookControl.Instance:UseSkill(it, 0) end
    end
  end
  function DropItemModel.OnLoad(drop) drop.data.extData.color = 1 end
  function begin() GlobalVar.hooking = true HookControl.Instance:Start() end
)";

// Stays in the world, each with a server that tells only the truth.
class OwnPlayer : public FullWorld {
 public:
  static constexpr int vanish = 411100006, fade = 411100008;  // hide the body until the cast ends, and from the hit on
  static constexpr int64_t wolf = 500, ore = 501, loot = 502;
  static constexpr glm::vec2 placed{33, 31};
  static constexpr int sceneWithoutGround = 10300;
  using Arena::baseSkill, Arena::bolt, Arena::cast, Arena::lua, Arena::notes, Arena::player, Arena::push, Arena::role;

  OwnPlayer() {
    Json skills = Json::parse(content[table("player_skill")]);
    const char* hides = R"({"distance": 3, "actionState": 2, "need_target": "1", "hide": 1, "actionEffect": "9"})";
    skills.set(std::to_string(vanish), Json::parse(hides));
    skills.set(std::to_string(fade),
               Json::parse(R"({"distance": 3, "actionState": 2, "need_target": "1", "hide": 2})"));
    content[table("player_skill")] = skills.toJson();
    Json effects = Json::parse(content[table("effect")]);
    effects.set("9", Json::parse(R"({"hang": 1, "time": 14})"));
    content[table("effect")] = effects.toJson();
    content[effect("fight/9")] = content[effect("fight/1")];
    the<Assets>().inBackground = false;
    enter(scripts);
    newcomer_ = *role;
  }

  void begin() {
    the<WorldEntry>().ExitScene();
    lua("GlobalVar.hooking, WorldMapUtil.endPoint, hasLeft = false, nil, false");
    the<PlayerData>().data = role = std::make_shared<RoleData>(newcomer_);
    enterAgain();
    truth = {start};
    faults.clear();
    requests();
    notes();
    the<Log>().clear();
  }

  // ---- what the player does

  // Without a 3D scene taps on the ground hit nothing.
  void walkTo(glm::vec2 point) {
    role->sceneId == sceneWithoutGround ? player().moveToObject(point, RolePlayer::SCENE) : tap(point);
  }
  void use(int skill, glm::vec2 enemy) {
    if (!the<ThingUtil>().getThingById(wolf)) addEnemy(wolf, enemy);
    lua("GlobalVar.selectedId = 500 LuaUtil.UseSkill((...), 0)", {skill});
  }
  void cutShortSkill(int skill) {
    use(skill, near);
    serve(3);
  }
  void holdStick() {
    the<Input>().touch(Touch::began, {150, 120});
    ticks(1);
    the<Input>().touch(Touch::moved, {150, 200});
    isStickHeld_ = true;
  }
  void letGo() {
    if (std::exchange(isStickHeld_, false)) the<Input>().touch(Touch::lifted, {150, 200});
  }
  void fightByItself() {
    addEnemy(wolf, start + glm::vec2(0, 6));
    lua("begin()");
  }
  void gatherByItself() {
    push(Proto80400112{.drop_id = loot,
                       .goods_type = 1,
                       .item_id = 1,
                       .pixel_x = start.x,
                       .pixel_y = start.y + 5,
                       .viewer_set = {ownId}});
    finishLoads();
    lua("begin()");
  }
  void collect() {
    const auto data = monsterData(ore, start + glm::vec2(0, 4.95f));
    data->monsterType = 4;
    the<ThingUtil>().addAnimal(data).UpdateInView();
    finishLoads();
    player().clickThing(*the<ThingUtil>().getThingById(ore));
  }
  void follow(glm::vec2 point) {
    lua(R"(local route = AutoRouteVO.New()
           route.sceneId, route.absolute = PlayerData.getInstance().data.sceneId, {(...), select(2, ...)}
           WorldMapUtil.moveTo(route))",
        {point.x, point.y});
  }
  void jump() {
    tap({21, 17});
    for (int tick = 0; tick < 60 && !player().isJumping(); ++tick) serve(1);
  }

  // ---- what interrupts it

  void put(glm::vec2 point) {
    truth.point = point;
    walksThere_ = false;
  }
  void pull(int type) {
    put({23, 25});
    push(Proto80400225{ownId, 23, 25, wolf, type});
  }
  void die() {
    truth.isAlive = false;
    setHp(ownId, 0);
  }
  void reviveAt(glm::vec2 point) {
    put(point);
    truth.isAlive = true;
    push(Proto50400203{.pixel_x = point.x, .pixel_y = point.y});
    setHp(ownId, 100, 7);
  }
  void lead(const auto& notice) {
    put({25, 25});
    auto walk = notice;
    for (glm::vec2 point : {glm::vec2(23, 23), {23, 25}, {25, 25}}) walk.step_list.push_back({point.x, point.y});
    push(walk);
  }
  void goTo(int scene, glm::vec2 point) {
    put(point);
    role->px = point.x, role->py = point.y;
    changeScene(scene);
  }
  void comeBack() {
    the<WorldEntry>().ExitScene();
    put({31, 31});
    role->px = role->py = 31;
    enterAgain();
    lua("if GlobalVar.hooking then begin() end");
  }

  // ---- the server

  void serve(int count) {
    for (int tick = 0; tick < count; ++tick) {
      ticks(1);
      finishLoads();
      if (tick % 3 == 0) answerAll();
    }
  }
  void answerAll() {
    for (const auto& request : requests()) answer(request);
    if (lua("local before = hasLeft hasLeft = false return before").to<bool>().value_or(false)) put({31, 31});
  }

  // ---- in the end

  void check() {
    if (the<GlobalVar>().hooking) {  // with nobody left to fight it rests
      removeAll();
      serve(60);
    }
    constexpr float farthestReport = 6.2f;  // a walk that is cut sends no stop report: the server stops it, too
    const glm::vec2 place = player().currentPoint();
    if (walksThere_ && glm::distance(place, truth.point) < farthestReport) truth.point = place;
    faults += whatIsWrong(player(), truth) + notes();
  }

  // Whether the game goes on: auto-battle that is on, then a walk and a skill.
  void playOn() {
    if (!truth.isAlive) {
      reviveAt(placed);
      serve(30);
      check();
    }
    if (the<GlobalVar>().hooking) {
      attacks = 0;
      addEnemy(wolf, player().currentPoint() + glm::vec2(1, 0));
      serve(120);
      if (attacks == 0) faults += "auto-battle rests; ";
      lua("HookControl.Instance:Stop()");
      serve(30);
    }
    removeAll();
    const glm::vec2 next = freePlace();
    walkTo(next);
    serve(90);
    if (glm::distance(truth.point, next) > 0.1f) faults += "a tap doesn't walk; ";
    attacks = 0;
    use(baseSkill, next + glm::vec2(1, 0));
    serve(60);
    if (attacks == 0) faults += "a skill sends nothing; ";
    check();
  }

  Truth truth{start};
  int attacks = 0;
  std::string faults;

 private:
  void enterAgain() {
    the<WorldEntry>().EnterScene();
    arrive();
    if (stick_) stick_->destroy();
    stick_ = &NodeTemplate::from(Json::parse(stickParts)).make();
    stick_->setParent(DataUtils::getUIRootGo(), false);
    lua("LuaUtil.AddJoystick(...)", {stick_.get()});
    settle();
  }
  static void removeAll() {
    for (int64_t id : {wolf, ore, loot}) the<ThingUtil>().removeThing(id, true);
  }
  void addEnemy(int64_t id, glm::vec2 point) {
    addMonster(id, point).UpdateInView();
    finishLoads();
  }

  // A few steps away, with no exit, jump point or NPC on the way.
  glm::vec2 freePlace() const {
    const glm::vec2 here = player().currentPoint();
    const std::vector<glm::vec2> obstacles =
        role->sceneId == sceneId ? std::vector<glm::vec2>{{27, 21}, {21, 17}, {20, 23}, {19, 19}}
                                 : std::vector<glm::vec2>{{15, 25}, {25, 15}, {23, 21}, {23, 25}, {21, 27}};
    for (const glm::vec2 way : {glm::vec2(2, 2), {-2, 2}, {2, -2}, {-2, -2}, {3, 0}, {-3, 0}, {0, 3}, {0, -3}}) {
      auto isNear = [&](glm::vec2 obstacle) {
        return glm::distance(obstacle, here + way) < 1.5f || glm::distance(obstacle, here + way / 2.0f) < 1.5f;
      };
      if (std::ranges::none_of(obstacles, isNear)) return here + way;
    }
    return here;
  }

  void answer(const GameServer::Request& request) {
    auto as = [&]<class T>(T) { return ProtoFactory::deserialize<T>(request.body); };
    auto complainIf = [&](bool isWrong, const char* what) {
      if (isWrong) faults += fmt::format("{}; ", what);
    };
    switch (request.id) {
      case 10400109: {
        const auto walk = as(Proto10400109());
        put({walk.step_list.back().pixel_x, walk.step_list.back().pixel_y});
        walksThere_ = true;
        return;
      }
      case 10400112: {
        const auto jump = as(Proto10400112());
        return put({jump.pixel_x, jump.pixel_y});
      }
      case 10400117: {
        const auto rush = as(Proto10400117());
        complainIf(!truth.isAlive, "rushes dead");
        if (rush.target_id == ownId) put({rush.pixel_x, rush.pixel_y});
        return;
      }
      case 10400119: {
        const auto moved = as(Proto10400119()).release;
        return put({moved.pixel_x, moved.pixel_y});
      }
      case 10400010:
      case 10400003:
        return complainIf(!truth.isAlive, "collects dead");
      case 10400002: {
        const int64_t id = as(Proto10400002()).drop_id;
        push(Proto50400002{.drop_id = id});
        return the<ThingUtil>().removeThing(id, false);
      }
      case 10400201:
        return answerAttack(as(Proto10400201()));
    }
  }
  void answerAttack(const Proto10400201& attack) {
    ++attacks;
    if (!truth.isAlive) faults += "attacks dead; ";
    std::vector<int64_t> targets;
    for (const auto& target : attack.target_list) targets.push_back(target.target_id);
    for (int64_t id : targets) {
      const ThingPlayer* target = the<ThingUtil>().getThingById(id);
      const float distance = target ? glm::distance(target->currentPoint(), player().currentPoint()) : 0;
      if (distance > 7) faults += fmt::format("attacks from {} away; ", distance);
    }
    Proto80400201 notice = attackNotice(ownId, attack.skill_id, targets, attack.skill_step);
    notice.skill_pixel_x = attack.skill_pixel_x, notice.skill_pixel_y = attack.skill_pixel_y;
    push(notice);
  }

  RoleData newcomer_;
  Ref<Node> stick_;
  bool isStickHeld_ = false;
  bool walksThere_ = false;  // the last word on the player's place was a report of its own
};

struct Activity {
  const char* name;
  std::function<void(OwnPlayer&)> begin;
  int late = 25;  // ticks to its middle
};

const Activity activities[] = {
    {"stands", [](OwnPlayer&) {}},
    {"walks",
     [](OwnPlayer& it) {
       it.walkTo({17, 25});
     }},
    {"walks to fight",
     [](OwnPlayer& it) {
       it.use(OwnPlayer::bolt, {21, 28});
     }},
    {"walks to collect", [](OwnPlayer& it) { it.collect(); }},
    {"collects", [](OwnPlayer& it) { it.collect(), it.serve(45); }},
    {"walks to an exit",
     [](OwnPlayer& it) {
       it.walkTo({27, 21});
     },
     53},
    {"jumps", [](OwnPlayer& it) { it.jump(); }, 15},
    {"rushes",
     [](OwnPlayer& it) {
       it.use(OwnPlayer::charge, {21, 26});
     },
     6},
    {"walks to rush",
     [](OwnPlayer& it) {
       it.use(OwnPlayer::charge, {21, 30});
     }},
    {"casts unseen", [](OwnPlayer& it) { it.cutShortSkill(OwnPlayer::vanish); }, 8},
    {"fades at the hit", [](OwnPlayer& it) { it.cutShortSkill(OwnPlayer::fade); }, 12},
    {"spins", [](OwnPlayer& it) { it.cutShortSkill(OwnPlayer::spin); }, 12},
    {"is thrown by its skill",
     [](OwnPlayer& it) {
       it.cutShortSkill(OwnPlayer::charge);
       it.lua("GlobalVar.player:CheckSkillForwardMove()");
     },
     5},
    {"steers", [](OwnPlayer& it) { it.holdStick(); }},
    {"follows a route",
     [](OwnPlayer& it) {
       it.follow({17, 25});
     }},
    {"fights by itself", [](OwnPlayer& it) { it.fightByItself(); }},
    {"gathers by itself", [](OwnPlayer& it) { it.gatherByItself(); }},
    {"is led from auto-battle",
     [](OwnPlayer& it) {
       it.fightByItself(), it.serve(5), it.walkTo({17, 23});
     },
     15},
};

struct Interruption {
  const char* name;
  std::function<void(OwnPlayer&)> happens;
  std::function<void(OwnPlayer&)> ends = [](OwnPlayer&) {};  // a second later
};

const Interruption interruptions[] = {
    {"dies", [](OwnPlayer& it) { it.die(); }},
    {"dies and revives", [](OwnPlayer& it) { it.die(); }, [](OwnPlayer& it) { it.reviveAt(OwnPlayer::placed); }},
    {"is stunned", [](OwnPlayer& it) { it.push(Proto80400211{}); }, [](OwnPlayer& it) { it.push(80400212, ""); }},
    {"is knocked back", [](OwnPlayer& it) { it.pull(0); }},
    {"is pulled", [](OwnPlayer& it) { it.pull(1); }},
    {"is corrected",
     [](OwnPlayer& it) {
       it.put(OwnPlayer::placed);
       it.push(Proto50400109{it.role->sceneId, OwnPlayer::placed.x, OwnPlayer::placed.y}, -1101);
     }},
    {"its rush is corrected",
     [](OwnPlayer& it) {
       it.put(OwnPlayer::placed);
       it.push(Proto50400117{1, OwnPlayer::placed.x, OwnPlayer::placed.y});
     }},
    {"is freed",
     [](OwnPlayer& it) {
       it.put(OwnPlayer::placed);
       it.push(Proto50400121{{OwnPlayer::placed.x, OwnPlayer::placed.y}});
     }},
    {"is led to a statue",
     [](OwnPlayer& it) { it.push(Proto80400222{1}), it.lead(Proto80400105{.mover_id = it.ownId}); },
     [](OwnPlayer& it) { it.serve(40), it.push(Proto80400222{0}); }},
    {"cruises", [](OwnPlayer& it) { it.push(Proto80400226{it.ownId}), it.lead(Proto80400227{it.ownId}); },
     [](OwnPlayer& it) { it.serve(40), it.push(Proto80400228{it.ownId}); }},
    {"changes the scene",
     [](OwnPlayer& it) {
       it.goTo(10200, {31, 31});
     }},
    {"changes to a scene without a body",
     [](OwnPlayer& it) {
       it.goTo(OwnPlayer::sceneWithoutGround, {31, 31});
     }},
    {"enters a quick dungeon", [](OwnPlayer& it) { it.lua("LuaUtil.ChangeQuickFuben(27001)"); },
     [](OwnPlayer& it) { it.lua("LuaUtil.ExitQuickFuben(10100)"); }},
    {"changes its clothes",
     [](OwnPlayer& it) {
       it.role->AddEquipData(2, "robe", false);
       it.player().refreshModel();
     }},
    {"drops its path", [](OwnPlayer& it) { it.player().cancelAutoPath(); }},
    {"goes elsewhere",
     [](OwnPlayer& it) {
       it.walkTo({19, 25});
     }},
    {"attacks", [](OwnPlayer& it) { it.cast(it.ownId, OwnPlayer::baseSkill, {}); }},
    {"loses its skill",
     [](OwnPlayer& it) {
       it.push(Proto80400113{it.ownId, OwnPlayer::spin, 1});
     }},
    {"turns to stone", [](OwnPlayer& it) { it.player().SetStone(true); },
     [](OwnPlayer& it) { it.player().SetStone(false); }},
    {"leaves the world", [](OwnPlayer& it) { it.comeBack(); }},
};

// What a player would find wrong in the end; empty when all is well.
std::string playedOut(OwnPlayer& it, const Activity& activity, const Interruption& interruption, int after) {
  it.begin();
  activity.begin(it);
  it.serve(after);
  it.answerAll();
  interruption.happens(it);
  it.serve(30);
  interruption.ends(it);
  it.serve(30);
  it.letGo();
  it.serve(150);
  it.check();
  if (it.faults.empty()) it.playOn();
  return it.faults;
}

TEST_F(OwnPlayer, GetsOverEverything) {
  const int only = setting("CASE", -1), step = setting("ALL", 0) ? 1 : 11;
  int number = -1;
  for (const Activity& activity : activities) {
    for (const Interruption& interruption : interruptions) {
      for (int after : {2, activity.late}) {
        if (++number != only && (only >= 0 || number % step != 0)) continue;
        EXPECT_EQ(playedOut(*this, activity, interruption, after), "")
            << "Case " << number << ": a player " << activity.name << " and " << interruption.name << " after " << after
            << " ticks";
      }
    }
  }
}

}  // namespace
}  // namespace client
