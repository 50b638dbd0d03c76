// A crowd on the sample's meadow, with the sample's scripts. Of each ten objects three are in view, and two of those
// walk; every second one is a player with weapon and wings, the others are wolves.
#include <fmt/format.h>

#include <filesystem>
#include <numeric>
#include <random>
#include <stdexcept>

#include "bench/bench.h"
#include "bench/stay.h"
#include "core/scripts/scripts.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "messages/core/combat.h"
#include "messages/core/movement.h"
#include "messages/core/scene.h"
#include "messages/service04/scene_entry.h"
#include "net/network_manager.h"
#include "tests/stepping.h"
#include "ui/skin/my_ui_settings.h"
#include "world/registry/thing_util.h"

namespace {
using namespace client;

constexpr int meadow = 1001, wolfRow = 5001, bite = 409000001, slash = 411109001, sword = 101110001, horse = 600000001;
constexpr int ownId = 1, firstId = 1000, steps = 300;
constexpr glm::vec2 centre{19.5f, 21.5f};

// In place of the story that plays the sample: no login, and a count of what the scripts hear.
constexpr auto story = R"(
  local function nothing() end
  Hud.show, Login.onConnect, Network.OnDisconnect = nothing, nothing, nothing

  local counts, setAction = {actions = 0, numbers = 0}, UserModel.SetAction
  function UserModel.SetAction(...)
    counts.actions = counts.actions + 1
    return setAction(...)
  end
  Listen("GAME_FightNumber", function() counts.numbers = counts.numbers + 1 end)
  function TakeCount(name) local count = counts[name] counts[name] = 0 return count end)";

struct Notice {
  template <ProtoStruct T>
  Notice(const T& message) : id(T::protoClass.id()), packet(packetOf(message)) {}
  // Past the socket, from which no more than 30 are taken in a step.
  void deliver() const { NetworkManager::Instance().OnSocket(id, packet); }

  int id;
  ByteCode packet;
};

// What the server tells. By their numbers the objects are: walkers, fighters, passers-by, and those out of view.
class CrowdFeed {
 public:
  explicit CrowdFeed(int objects)
      : walkers(objects / 5), fighters(objects * 8 / 100), inView(objects * 3 / 10), thousands_(objects / 1000) {}

  Notice arrival(int number) {
    const glm::vec2 place = nearby() + glm::vec2(number < inView ? 0 : 100);
    if (isPlayer(number)) {
      Proto80400102 seen{.role_id = firstId + number, .name = "Guest", .career = 1, .speed = 100, .wing_id = 1};
      seen.pixel_x = place.x, seen.pixel_y = place.y;
      seen.weapon_id = sword, seen.mount_sort = number < walkers ? horse : 0;
      return seen;
    }
    Proto80400111 seen;
    seen.ai_id = firstId + number, seen.ai_sort = wolfRow, seen.scene_id = meadow, seen.speed = 100;
    seen.pixel_x = place.x, seen.pixel_y = place.y, seen.ai_blood = seen.max_blood = 1'000'000;
    return seen;
  }

  // For each thousand objects 20 walks, 4 attacks with their damage, and one that leaves and comes again.
  std::vector<Notice> nextStep() {
    std::vector<Notice> notices;
    for (int i = 0; i < 20 * thousands_; ++i) notices.push_back(walk(walks_++ % walkers));
    for (int i = 0; i < 4 * thousands_; ++i) addAttack(notices, walkers + attacks_++ % fighters);
    for (int i = 0; i < thousands_; ++i) {
      const int number = walkers + fighters + visits_++ % (inView - walkers - fighters);
      notices.push_back(Proto80400104{.mover_id = firstId + number});
      notices.push_back(arrival(number));
    }
    return notices;
  }

  const int walkers, fighters, inView;

 private:
  static bool isPlayer(int number) { return number % 2 == 0; }
  glm::vec2 nearby() { return centre + glm::vec2{random_() % 40, random_() % 40} / 10.0f - 2.0f; }

  Notice walk(int number) {
    const glm::vec2 a = nearby(), b = nearby(), c = nearby();
    return Proto80400105{.mover_id = firstId + number, .step_list = {{a.x, a.y}, {b.x, b.y}, {c.x, c.y}}};
  }

  // Players slash a wolf, wolves bite the own player.
  static void addAttack(std::vector<Notice>& notices, int number) {
    const int attacker = firstId + number, victim = isPlayer(number) ? attacker + 1 : ownId;
    const int skill = isPlayer(number) ? slash : bite;
    notices.push_back(Proto80400201{.fighter_id = attacker, .skill_id = skill, .target_list = {{victim}}});
    notices.push_back(Proto80400202{
        victim, {.type = 1, .value = 5, .attackor_id = attacker, .skill_id = skill, .tips1 = 500'000, .tips2 = 1}});
  }

  const int thousands_;
  int walks_ = 0, attacks_ = 0, visits_ = 0;
  std::minstd_rand random_;
};

void passStep(const std::vector<Notice>& notices) {
  for (const Notice& notice : notices) notice.deliver();
  passFrames(1, the<Time>().fixedStep);
}

// Plays the steps once, and throws unless the crowd does on average what it is meant to.
void checkCrowd(int objects, const CrowdFeed& feed, const std::vector<std::vector<Notice>>& script) {
  Scripts::ask<int>("TakeCount", {"actions"});
  Scripts::ask<int>("TakeCount", {"numbers"});
  int present = 0, shown = 0, walking = 0, attacking = 0;
  for (const auto& notices : script) {
    passStep(notices);
    for (int number = 0; number < objects; ++number) {
      const auto* it = the<ThingUtil>().get<AnimalPlayer>(firstId + number);
      if (!it) continue;
      ++present;
      shown += it->model() && it->isActive();
      walking += it->isMove();
      attacking += it->IsAttacking();
    }
  }
  auto expect = [](std::string_view what, int sum, int least) {
    if (sum < 0.98 * least * steps) {
      throw std::runtime_error(fmt::format("the crowd has {} {} instead of {}", double(sum) / steps, what, least));
    }
  };
  expect("objects", present, objects);
  expect("in view", shown, feed.inView);
  expect("walking", walking, feed.walkers);
  expect("attacking", attacking, feed.fighters * 3 / 4);
  expect("actions a step in the scripts", Scripts::ask<int>("TakeCount", {"actions"}), objects / 250);
  expect("numbers a step in the scripts", Scripts::ask<int>("TakeCount", {"numbers"}), objects / 500);
}

struct StepTimes {
  double mean, longest;  // in milliseconds
};

StepTimes stepsOfACrowd(int objects) {
  TemporaryFolder folder;
  GameServer server;
  Stepped stepped;
  the<Log>().enabled = false;
  std::filesystem::copy("sample/content", folder / "content", std::filesystem::copy_options::recursive);
  startGame({{"Lua/Game/Story.lua", story}}, folder);
  the<MyUISettings>().LoadCommonRes();
  enterWorldOf(server, meadow, centre);

  CrowdFeed feed(objects);
  for (int number = 0; number < objects; ++number) feed.arrival(number).deliver();
  std::vector<std::vector<Notice>> script(steps);
  for (auto& notices : script) notices = feed.nextStep();
  finishLoads();
  for (const auto& notices : script) passStep(notices);  // all have set off, and the pools are filled
  checkCrowd(objects, feed, script);

  std::vector<double> best(steps, 1e300);
  for (int round = 0; round < 5; ++round) {
    for (int i = 0; i < steps; ++i) best[i] = std::min(best[i], millisecondsOf([&] { passStep(script[i]); }));
  }
  return {std::accumulate(best.begin(), best.end(), 0.0) / steps, std::ranges::max(best)};
}

const Bench crowd{"crowd", [] {
                    const StepTimes ofAThousand = stepsOfACrowd(1000);
                    compare("1,000 objects, 30 notices: a step", ofAThousand.mean, "the aim", 2, "ms");
                    compare("the longest of 300", ofAThousand.longest, "the aim", 2, "ms");
                    for (int times : {2, 4}) {
                      compare(fmt::format("{} times the crowd and the notices", times),
                              stepsOfACrowd(times * 1000).mean, fmt::format("{} times the time", times),
                              times * ofAThousand.mean, "ms");
                    }
                  }};

}  // namespace
