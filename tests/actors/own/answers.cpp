/*
 * Checks the traffic between the own player and the server: first the requests that calls on
 * PlayerConnect put out, then what pushed messages do to the player, its skills, its medicine and
 * the drops it picks up. A test enters the world, sets the state an answer depends on, pushes a
 * message with or without an error code, and reads the outcome from the player and the shared
 * objects. Negative codes stand for refusals. State outlasts a push, so the order of pushes within
 * a test is part of what it checks.
 */
#include <climits>

#include "actors/own/player_connect.h"
#include "actors/own/player_proxy.h"
#include "actors/things/drop_item_thing.h"
#include "app/world_entry.h"
#include "combat/fights/attack_lock.h"
#include "combat/fights/fight_control.h"
#include "combat/skills/skill_data_center.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "messages/core/combat.h"
#include "messages/core/scene_misc.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_const.h"
#include "tests/actors/own/own_world.h"
#include "world/registry/thing_util.h"

using namespace client;

namespace {

using SceneServer = OwnWorld;

// Pairs a request's id with its serialized bytes, so that a sent request can be compared whole and
// a field that is wrong or left over shows up too.
template <ProtoStruct T>
std::pair<int, std::string> framed(const T& request) {
  return {T::protoClass.id(), ProtoFactory::serialize(request)};
}

TEST_F(SceneServer, GetsTheRequestsWithTheirFields) {
  enter();
  the<GlobalVar>().selectedId = 8;
  player().fight().currSkill.kid = 77;
  AttackVO attack;
  attack.skillId = 5, attack.skillIdx = 2, attack.attack_step = 3, attack.targetPoint = {1, 2};
  // The repeated 7 must go out once: the expected list of targets is 7, 9.
  attack.targets = {7, 7, 9};
  PlayerConnect::sPlayerAttack(attack);
  PlayerConnect::AskRushing(ownId, {3, 4});
  the<GlobalVar>().fight = nullptr;  // and so no current skill
  PlayerConnect::AskRushing(9, {3, 4});
  // An index of -1 is left out of the request, and type 2 drops its index even when it is 4.
  PlayerConnect::sUseMedicine(3, -1);
  PlayerConnect::sUseMedicine(3, 4);
  PlayerConnect::sUseMedicine(2, 4);
  PlayerConnect::sPlayerRevive(Table{{"reliveType", 1}, {"itemId", 6}});
  // Values from a script may be numbers or numeric strings. The call after this one has "left" for
  // a number and no pixel_y, so it sends nothing and only logs; nine calls thus make eight
  // requests.
  PlayerConnect::sPlayerBlockPoint(Table{{"type", "1"}, {"pixel_x", "2.5"}, {"pixel_y", 3}});
  PlayerConnect::sPlayerBlockPoint(Table{{"type", 1}, {"pixel_x", "left"}});

  const std::vector expected{
      framed(Proto10400201{5, 1, 2, {{7}, {9}}, 3, 0, 0, 0, 8, 2}),
      framed(Proto10400117{ownId, 3, 4, 77, ownId, 1}),
      framed(Proto10400117{9, 3, 4, 0, ownId, 0}),
      framed(Proto10400005{.use_type = 3}),
      framed(Proto10400005{.use_type = 3, .item_index = 4}),
      framed(Proto10400005{.use_type = 2}),
      framed(Proto10400203{1, 6}),
      framed(Proto10400121{1, {2.5f, 3}}),
  };
  std::vector<std::pair<int, std::string>> sent;
  for (auto& request : requests()) sent.emplace_back(request.id, request.body);
  EXPECT_EQ(sent, expected);
  EXPECT_TRUE(the<AttackLock>().holds());
  EXPECT_TRUE(the<Log>().has("needs the numbers"));
}

// A correction needs one of the two error codes, the player's own scene and a finite distance
// above a limit that lies between 3.4 and 3.6.
TEST_F(SceneServer, PutsThePlayerBackOnlyWhenItIsFarOff) {
  enter();
  const struct {
    int errorCode, scene;
    float off;
    bool corrects;
  } replies[] = {{-1101, sceneId, 3.6f, true}, {-1102, sceneId, 9, true},      {-1101, sceneId, 3.4f, false},
                 {0, sceneId, 9, false},       {-1101, sceneId + 1, 9, false}, {-1101, sceneId, INFINITY, false}};
  for (const auto& [errorCode, scene, off, corrects] : replies) {
    putAt(start);
    // The player is under way when the answer comes, so a correction must also end the walk, while
    // an ignored answer must let it go on.
    player().moveToObject(at(0, 8), RolePlayer::SCENE);
    push(Proto50400109{scene, at(off).x, start.y}, errorCode);
    EXPECT_EQ(player().currentPoint(), corrects ? at(off) : start) << errorCode << " " << off;
    EXPECT_EQ(role->px, player().currentPoint().x);
    EXPECT_EQ(player().isMove(), !corrects);
  }
}

// The first three answers must change nothing. The rush among them comes without an error code:
// the 0 in its first field is what turns it down, and the later one with 1 is carried out.
TEST_F(SceneServer, PlacesThePlayerAfterARevivalARushOrARescue) {
  enter();
  push(Proto50400203{.pixel_x = 30, .pixel_y = 31, .space_id = 4}, -1);
  push(Proto50400117{0, 30, 31});
  push(Proto50400121{{30, 31}}, -1);
  EXPECT_EQ(player().currentPoint(), start);

  push(Proto50400203{.pixel_x = 30, .pixel_y = 31, .space_id = 4});
  EXPECT_EQ(player().currentPoint(), glm::vec2(30, 31));
  EXPECT_EQ(role->space_id, 4);
  push(Proto50400117{1, 32, 33});
  // A rush is checked by its target, since the player needn't have got there yet.
  EXPECT_EQ(player().targetTilePoint, glm::vec2(32, 33));
  EXPECT_EQ(role->py, 33);
  push(Proto50400121{{34, 35}});
  EXPECT_EQ(player().currentPoint(), glm::vec2(34, 35));
}

TEST_F(SceneServer, StunsThePlayerAndLetsItGo) {
  enter();
  // The second round can start its walk only if message 80400212 ended the stun of the first.
  for (const auto& [hitType, action] : {std::pair{1, int(AnConst::Wait)}, {0, AnConst::Injury}}) {
    player().moveToObject(at(8), RolePlayer::SCENE);
    ASSERT_TRUE(player().isMove());
    push(Proto80400211{hitType});
    EXPECT_FALSE(player().isMove() || player().CanMove());
    EXPECT_EQ(player().actionType, action);
    push(80400212, "");
  }
}

TEST_F(SceneServer, BlocksARefusedSkillUntilTheNextEntry) {
  enter();
  auto& skills = the<SkillDataCenter>();
  skills.UpdateSkillData(77, std::make_shared<SkillListVO>());
  player().fight().currSkill.kid = 77;
  player().moveToObject(start, RolePlayer::FIGHT);
  // Both answers have an empty body and name no skill, so the 77 that gets blocked must come from
  // the client's own state.
  push(50400201, "", -5);
  EXPECT_FALSE(the<AttackLock>().holds());
  push(50400201, "");
  EXPECT_FALSE(skills.IsCanUseSkill(77));

  the<WorldEntry>().ExitScene();
  the<WorldEntry>().EnterScene();
  EXPECT_TRUE(skills.IsCanUseSkill(77));
}

TEST_F(SceneServer, TellsOfSkillsAndMedicine) {
  content[table("lang")] = "100224 = mana\n100228 = life\n";
  enter();
  lua("listen('SetSkillData') listen('GAME_OperateAlert')");
  push(Proto50400703{.scheme_1 = {1, 2, 3}});
  // A refused answer neither empties the skill list nor tells the scripts: the third skill is
  // still there and SetSkillData is noted once.
  push(Proto50400703{}, -1);
  EXPECT_EQ(the<SkillDataCenter>().GetSkillIdByIndex(2), 3);
  push(50400005, "");
  // The alert depends on the type used last: "life" before any use, "mana" after type 2. The
  // refused answer in between is silent and doesn't use up that type.
  PlayerConnect::sUseMedicine(2, 0);
  push(50400005, "", -1);
  push(50400005, "");
  EXPECT_EQ(notes(), "SetSkillData nil;GAME_OperateAlert life;GAME_OperateAlert mana;");
}

TEST_F(SceneServer, ShowsWhatWasPickedUpFlyingToThePlayer) {
  content[table("item")] = R"({"205910003": {"dropSrcCid": 3}, "42": {"dropSrcCid": "8"}})";
  enter();
  addMonster(10105, farAway);
  // Describes the thing that appears for a drop, or gives "" when none does. Its id is the drop's
  // id plus 10100, which is how drop 5 runs into the monster 10105 added above.
  auto flying = [&](ProtoDropBaseInfo drop, int errorCode = 0) -> std::string {
    push(Proto50400002{.drop_id = drop.drop_id, .drop_info = drop}, errorCode);
    const auto* shown = the<ThingUtil>().get<DropItemThing>(drop.drop_id + 10100);
    if (!shown) return "";
    const DropItemData& item = *shown->itemData();
    return fmt::format("{} {} {} {}", item.cid, item.amount, item.srcCid(), item.isEffect && !item.isAutoPickUp);
  };
  const ProtoItem sword{.id = 42, .amount = 2};
  EXPECT_EQ(flying({.drop_id = 1, .goods_type = 1, .item = sword}), "42 2 pickup_8 true");
  // 1LL << 32 doesn't fit an int amount and ends at 2147483647 instead of wrapping round to 0.
  EXPECT_EQ(flying({.drop_id = 2, .money_type = 2, .money = {.bind_gold = 1LL << 32}}),
            "205910003 2147483647 pickup_3 true");
  EXPECT_EQ(flying({.drop_id = 3, .money_type = 1, .money = {.bind_gold = 5}}), "") << "none of that money";
  EXPECT_EQ(flying({.drop_id = 3, .money_type = -1}), "");
  EXPECT_EQ(flying({.drop_id = 4, .goods_type = 1, .item = sword}, -1), "") << "refused";
  EXPECT_EQ(flying({.drop_id = 5, .goods_type = 1, .item = sword}), "") << "its id is taken";
}

}  // namespace
