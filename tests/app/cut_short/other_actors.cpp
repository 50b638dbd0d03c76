// Stories about other players and monsters, told by a server that says only the truth. Some seconds after the last word
// each actor has to be as the server has it, without any help.
//
//   SEED=7 STORIES=500 build/test/test_app --gtest_filter='OtherActors.*'
#include "engine/packages/assets.h"
#include "engine/random.h"
#include "engine/values/json.h"
#include "messages/core/movement.h"
#include "resources/resource_manager.h"
#include "tests/actors/player_world.h"
#include "tests/combat/arena.h"
#include "tests/setting.h"
#include "truthful_server.h"

namespace client {
namespace {

class OtherActors : public Arena {
 protected:
  OtherActors() {
    PlayerWorld::addWardrobe(content);
    addSkills();
    the<Assets>().inBackground = false;
    the<Assets>().heldBack = [this](const std::string&) { return !loads_.oneIn(lateness_); };
    enter(script);
    play(0);  // effects stay loaded: each further story finds them so
  }

  // Gives what is wrong at its end.
  std::string play(unsigned seed) {
    the<Random>().seed(seed);
    dice_ = loads_ = Dice(seed);
    lateness_ = dice_.oneOf({1, 3, 15});
    TruthfulServer server(dice_, start, 500, ownId);
    for (bool isPlayer : {true, false, true}) server.add(isPlayer);
    for (int deeds = 2 + dice_.upTo(12); deeds > 0; --deeds) {
      pass(server, dice_.oneOf({0, 1, 5, 12, 20, 40}));
      if (dice_.oneIn(10)) look(server, dice_.oneIn(2) ? farAway : start);
      if (dice_.oneIn(20)) shieldPlayers(server, dice_.oneIn(2));
      server.letSomethingHappen();
    }
    server.endCollecting();

    lateness_ = 1;
    checkAfterAWhile(server);
    if (look(server, start)) checkAfterAWhile(server);
    for (const auto& request : requests()) {
      if (request.id != Proto10400117::protoClass.id()) note(ownId, fmt::format("has sent {}", request.id));
    }
    cleanUp();
    const std::string faults = std::exchange(faults_, {});
    return faults.empty() ? "" : fmt::format("Story {}\n{}{}", seed, server.story, faults);
  }

 private:
  void addSkills() {
    const std::string shared = R"(, "411100005": {"actionState": 2, "hide": 1, "actionEffect": "dive"},
                                    "411100006": {"actionState": 2, "hide": 2})";
    setSkills(shared + R"(, "411110002": {"actionEffect": "whirl", "no_object_limit": 1},
                            "411310003": {"actionState": 2, "actionEffect": "whirl"})",
              shared);
    content[table("effect")] = R"({"dive": {"time": 20}, "whirl": {"time": 20}})";
    content[effect("fight/dive")] = content[effect("fight/whirl")] = content[effect("spark")];
    content[table("item")] = R"({"1": {"srcCid": "30001"}, "2": {"srcCid": "10001"}})";

    Json model = Json::parse(body());
    Json clips = model["components"][0]["clips"];
    clips.set("10002", Json::parse(R"({"state": "spin", "length": 0.6, "loop": true,
      "events": [{"time": 0.3, "method": "OnAttack"}]})"));
    for (const char* clothes : {"Role/10001", "Role/30001"}) content[this->model(clothes)] = model.toJson();
  }

  // The next story begins as any other: bodies load anew, and culling and timers are where they were.
  void cleanUp() {
    constexpr int roundOfAllTimers = 390;
    lua("ThingUtil.removeAll() isShielded = false");
    hasShielded_ = false;
    seen_.clear();
    ticks(10);
    ResourceManager::Instance().UnloadUnusedAssets();
    ticks(roundOfAllTimers - (ticks_ + 10) % roundOfAllTimers);
    ticks_ = 0;
  }

  void pass(TruthfulServer& server, int count) {
    for (; count > 0; --count) {
      server.passTick();
      for (auto& notices = server.onTheWay; !notices.empty() && notices.front().arrivesAt <= server.now;) {
        const auto notice = std::move(notices.front());
        notices.pop_front();
        push(notice.id, notice.body);
      }
      ticks(1);
      ++ticks_;
      watch(server);
    }
  }

  // The camera follows the own player.
  static bool look(TruthfulServer& server, glm::vec2 point) {
    if (player().currentPoint() == point) return false;
    player().setTitlePoint(point.x, point.y, true);
    server.story += fmt::format("{:5} the camera {}\n", server.now, point == farAway ? "leaves" : "returns");
    return true;
  }

  // Holds for those who come into view from now on.
  void shieldPlayers(TruthfulServer& server, bool isOn) {
    hasShielded_ |= isOn;
    lua("isShielded = ...", {isOn});
    server.story += fmt::format("{:5} the settings {} other players\n", server.now, isOn ? "hide" : "show");
  }

  void checkAfterAWhile(TruthfulServer& server) {
    constexpr int sevenSeconds = 210;  // the longest skill takes four
    pass(server, sevenSeconds);
    for (const auto& [id, actor] : server.actors()) check(actor);
    note(ownId, whatIsWrong(player(), {player().currentPoint()}));
  }

  // The dead begin no attack, nor does anybody long after the server's word.
  void watch(const TruthfulServer& server) {
    constexpr int longestWait = 45;  // for the end of another attack
    for (const auto& [id, actor] : server.actors()) {
      const auto* shown = the<ThingUtil>().get<AnimalPlayer>(id);
      if (!shown) continue;
      const Seen before = std::exchange(seen_[id], {shown->attacking(), shown->isDead});
      if (!shown->attacking() || shown->attacking() == before.attack) continue;
      if (shown->isDead && before.isDead) note(id, fmt::format("attacks at {} while it is dead", server.now));
      if (server.now > actor.attackedAt + longestWait) note(id, fmt::format("attacks at {} for no reason", server.now));
    }
  }

  void check(const TruthfulServer::Actor& actor) {
    const auto* shown = the<ThingUtil>().get<AnimalPlayer>(actor.id);
    if (!shown) return note(actor.id, "is missing");
    Truth truth = TruthfulServer::truthOf(actor, shown->currentPoint());
    truth.mayBeHidden = actor.isPlayer && hasShielded_;
    note(actor.id, whatIsWrong(*shown, truth), shown->inView);
    if (!shown->inView || !shown->isActive()) return;
    const auto* player = dynamic_cast<const UserPlayer*>(shown);
    if (player && player->isRideOnMount() != actor.rides) {
      note(actor.id, actor.rides ? "has lost its mount" : "still rides");
    }
    const auto* pet = the<ThingUtil>().get<AnimalPlayer>(actor.petId);  // it places itself
    if (pet) note(actor.petId, whatIsWrong(*pet, {pet->currentPoint()}));
  }

  void note(int64_t id, const std::string& fault, bool isInView = true) {
    if (!fault.empty()) faults_ += fmt::format("{}{}: {}\n", id, isInView ? "" : " (out of view)", fault);
  }

  static constexpr auto script = R"(
    cfg_new_beast_module = {{module_name = "wolf"}}
    local on = {}
    function Network.OnSocket(id, body) if on[id] then on[id](messages.decode(id, body)) end end

    local function enter(data, seen)
      data.px, data.py, data.spd, data.maxHp = seen.pixel_x, seen.pixel_y, seen.speed / 100, seen.max_blood
      data.sceneId = PlayerData.getInstance().data.sceneId
    end
    on[80400102] = function(seen)
      local data = UsData.New()
      data.kind, data.roleId, data.nickname, data.hp = 1, seen.role_id, seen.name, seen.blood
      enter(data, seen)
      data:AddEquipData(2, seen.clothes_id, false)
      data:SetMountData(seen.mount_sort, 0)
      ThingUtil.addUser(data)
    end
    on[80400111] = function(seen)
      local data = AnData.New()
      data.kind, data.roleId, data.cid, data.hp = 2, seen.ai_id, "wolf", seen.ai_blood
      enter(data, seen)
      ThingUtil.addAnimal(data)
    end
    function UserModel.IsShield() return isShielded end
    on[80400104] = function(gone) ThingUtil.removeThing(gone.mover_id, true) end
    on[80400208] = function(change)
      local player = ThingUtil.getThingById(change.role_id)
      if change.update_type == 1 then ThingUtil.rideJumpMounts(change.role_id, change.mount_id) end
      if change.update_type == 2 then player.data:AddEquipData(2, change.clothes_id, false) player:UpdateModel() end
      if change.update_type == 3 then player:SetStone(change.value == 1) end
    end
  )";

  Dice dice_{1}, loads_{1};
  int ticks_ = 0;  // of this story
  std::string faults_;
  bool hasShielded_ = false;
  struct Seen {
    std::shared_ptr<AttackVO> attack;
    bool isDead = false;
  };
  std::map<int64_t, Seen> seen_;  // at the last tick
  int lateness_ = 1;              // a load that could end does so once in so many frames
};

TEST_F(OtherActors, AreAsTheServerHasThemWhateverWasCutShort) {
  const int first = setting("SEED", 1), count = setting("STORIES", 80);
  int failed = 0;
  for (int seed = first; seed < first + count; ++seed) {
    const std::string story = play(unsigned(seed));
    if (story.empty()) continue;
    ++failed;
    ADD_FAILURE() << story;
  }
  EXPECT_EQ(failed, 0) << "of " << count << " stories";
}

}  // namespace
}  // namespace client
