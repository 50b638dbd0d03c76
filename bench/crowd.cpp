#include <fmt/format.h>

#include <filesystem>
#include <random>
#include <stdexcept>

#include "actors/data/an_kind.h"
#include "actors/data/player_data.h"
#include "bench/bench.h"
#include "bench/stay.h"
#include "core/application/game_manager.h"
#include "core/scripts/lua_binder.h"
#include "engine/files/files.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "messages/core/combat.h"
#include "messages/core/movement.h"
#include "messages/core/scene.h"
#include "net/network_manager.h"
#include "resources/resource_manager.h"
#include "tests/stepping.h"
#include "ui/skin/my_ui_settings.h"
#include "world/registry/thing_util.h"

namespace {
using namespace client;

constexpr int meadow = 1001, wolfRow = 5001, wolfsBite = 409000001;

// The sample with all its hooks, but without its login and the story that plays it.
void installSample(const TemporaryFolder& folder) {
  std::filesystem::copy("sample/content", folder / "content", std::filesystem::copy_options::recursive);
  writeFile(folder / "content/Lua/Game/Story.lua", R"(
    local function nothing() end
    Hud.show, Login.onConnect, Network.OnDisconnect = nothing, nothing, nothing)");
  installContentOf(folder);
  auto& binder = the<LuaBinder>();
  for (auto& binding : std::exchange(binder.deferred, {})) binder.immediate.push_back(binding);
  ResourceManager::Instance();
  GameManager::Instance().Init();
  the<MyUISettings>().LoadCommonRes();
}

template <ProtoStruct T>
ByteCode packetOf(const T& notice) {
  return ByteCode(GameServer::frame(T::protoClass.id(), 0, ProtoFactory::serialize(notice)).substr(4));
}

// Of each ten objects three are in view and two walk; there are three notices a step for each hundred.
double millisecondsOfAStep(int objects) {
  TemporaryFolder folder;
  GameServer server;
  Stepped stepped;
  the<Log>().enabled = false;
  installSample(folder);
  const glm::vec2 centre{19.5f, 21.5f};
  enterWorldOf(server, meadow, centre);

  std::minstd_rand random;
  auto nearby = [&] { return centre + glm::vec2(random() % 40, random() % 40) / 10.0f - 2.0f; };
  auto hand = [](const ByteCode& packet, int id) { NetworkManager::Instance().OnSocket(id, packet); };
  const int inView = objects * 3 / 10, walking = objects / 5, firstId = 1000;
  for (int i = 0; i < objects; ++i) {
    const glm::vec2 place = nearby() + glm::vec2(i < inView ? 0 : 100);
    Proto80400111 seen;
    seen.ai_id = firstId + i, seen.ai_sort = wolfRow, seen.scene_id = meadow, seen.speed = 100;
    seen.pixel_x = place.x, seen.pixel_y = place.y, seen.ai_blood = seen.max_blood = 1'000'000;
    hand(packetOf(seen), 80400111);
  }

  // Two in three notices send a walker on; the others are attacks among those that stand, and their damage.
  constexpr int steps = 300;
  std::vector<std::pair<int, ByteCode>> notices;
  for (int i = 0; i < steps * objects / 100; ++i) {
    for (int walker : {2 * i % walking, (2 * i + 1) % walking}) {
      const glm::vec2 a = nearby(), b = nearby();
      notices.emplace_back(
          80400105, packetOf(Proto80400105{.mover_id = firstId + walker, .step_list = {{a.x, a.y}, {b.x, b.y}}}));
    }
    const int attacker = firstId + walking + i / 2 % (inView - walking - 1), victim = attacker + 1;
    Proto80400201 attack{.fighter_id = attacker, .skill_id = wolfsBite};
    attack.target_list.push_back({victim});
    const Proto80400202 damage{
        victim, {.type = 1, .value = 5, .attackor_id = attacker, .skill_id = wolfsBite, .tips1 = 500'000, .tips2 = 1}};
    i % 2 ? notices.emplace_back(80400202, packetOf(damage)) : notices.emplace_back(80400201, packetOf(attack));
  }
  const double step = nanoseconds(steps, [&] {
    for (size_t next = 0; next < notices.size(); passFrames(1, the<Time>().fixedStep)) {
      for (int i = 0; i < objects * 3 / 100; ++i, ++next) hand(notices[next].second, notices[next].first);
    }
  });

  int shown = 0, walks = 0;
  for (int i = 0; i < objects; ++i) {
    const auto* wolf = the<ThingUtil>().get<AnimalPlayer>(firstId + i);
    shown += wolf && wolf->model() && wolf->isActive();
    walks += wolf && wolf->isMove();
  }
  if (the<Log>().failures > 0) throw std::runtime_error("something has failed in the crowd");
  report(fmt::format("{} objects, {} shown, {} walking: a step", objects, shown, walks), step / 1e6, "ms");
  return step / 1e6;
}

const Bench crowd{"crowd", [] {
                    const double ofAThousand = millisecondsOfAStep(1000), ofTwice = millisecondsOfAStep(2000);
                    compare("the step with 1,000 objects and 30 notices", ofAThousand, "the aim", 2, "ms");
                    compare("twice the crowd", ofTwice, "twice the time", 2 * ofAThousand, "ms");
                  }};

}  // namespace
