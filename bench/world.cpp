/*
 * Measures three paths through the game world: move notices from the socket to walking actors,
 * filling a scene with NPCs and effects, and searching a route between scenes. Each function has
 * its own Services and its own data, so none depends on what another left behind. The first two
 * also check their outcome and throw if the work was not done, since a figure for nothing would
 * look good.
 */
#include <fmt/format.h>

#include <thread>

#include "actors/living/animal_player.h"
#include "bench/bench.h"
#include "engine/scenes/scenes.h"
#include "engine/values/json.h"
#include "messages/core/movement.h"
#include "net/network_manager.h"
#include "records/things/player_data.h"
#include "sample/servers/game_server.h"
#include "tests/script_texts.h"
#include "world/feed/thing_proxy.h"
#include "world/registry/thing_util.h"
#include "world/scenes/thing_container.h"
#include "world/scenes/world_map_util.h"

namespace {
using namespace client;

void measureMoveNotices() {
  // 600 notices for 20 fixed steps, 30 to each step.
  constexpr int actors = 300, steps = 20, count = 30 * steps;
  Services services;
  GameServer server;
  auto& network = NetworkManager::Instance();
  // The server tells its own port. The loop below waits until it has counted the visit, since
  // frames sent to all before that would miss this client.
  network.SendConnect("127.0.0.1", server.port());
  while (server.visits() < 1) std::this_thread::yield();
  network.onFixedStep();
  // Not named again below; it is here for what its construction and lifetime bring about.
  const ThingProxy proxy;

  std::vector<AnimalPlayer*> herd;
  for (int id = 0; id < actors; ++id) {
    auto data = std::make_shared<AnData>();
    data->roleId = id;
    data->spd = 1;
    herd.push_back(&the<ThingUtil>().addAnimal(data));
    // Set by hand, since nothing here loads a scene or figures for these actors.
    herd.back()->inView = herd.back()->isInitComplete = true;
  }
  std::vector<std::string> bodies;
  std::string frames;
  for (int i = 0; i < count; ++i) {
    // The bare body is kept for the decoding figure and the same bytes go into a frame, so both
    // measurements decode equal messages.
    bodies.push_back(
        ProtoFactory::serialize(Proto80400105{.mover_id = i % actors, .step_list = {{1, 2}, {2, 3}, {3, 4}}}));
    frames += GameServer::frame(Proto80400105::protoClass.id(), 0, bodies.back());
  }

  // Runs before each measured run and is not counted. The herd is stopped so that every notice has
  // a walk to start again.
  auto send = [&] {
    for (AnimalPlayer* each : herd) each->stopMove();
    server.sendToAll(frames);
  };
  const double ours = nanoseconds(count, send, [&] {
    for (int step = 0; step < steps; ++step) network.onFixedStep();
  });
  // Notices 299 and 599 are for the last actor, so if it stands still neither took effect.
  if (!herd.back()->isMove()) throw std::logic_error("notices are lost");
  const double decoding = nanoseconds(count, [&] {
    for (const std::string& body : bodies) keep(ProtoFactory::deserialize<Proto80400105>(body));
  });
  compare("a move notice from the socket to the walk", ours, "decoding it", decoding);
}

void measureFilling() {
  constexpr int npcs = 200, effects = 300;
  Services services;
  Json placed = Json::map(), robots = Json::map(), entries = Json::list();
  for (int i = 0; i < npcs; ++i) {
    // One coordinate is a number and the other a text, so both forms get read.
    placed.set(std::to_string(8000 + i), Json::map({{"posX", i}, {"posY", "7.5"}, {"dir", 90}}));
    robots.set(std::to_string(8000 + i), Json::map({{"name", "Shepherd"}, {"jid", "500000003"}, {"lvl", 10}}));
  }
  for (int i = 0; i < effects; ++i) {
    entries.add(Json::map({{"type", i % 2 * 4}, {"src", "glow"}, {"px", i}, {"py", 3}, {"rotation", "0,90,180"}}));
  }
  setScriptTexts({{"scene", Json::map({{"0", Json::map({{"npc", placed}})}}).toJson()},
                  {"robot", robots.toJson()},
                  {"scene_effect", Json::map({{"0", entries}}).toJson()}});
  ThingContainer container;
  // Each run must start from an empty scene, or the filling would find the things of the run
  // before.
  auto empty = [&] {
    container.dispose();
    the<Scenes>().endFrame();
  };
  const double fill = nanoseconds(1, empty, [&] { container.sceneChanged(false); });
  // 200 NPCs and 300 effects must be there after the last run, 500 together.
  if (the<ThingUtil>().things().size() + container.sceneEffectList().size() != npcs + effects) {
    throw std::logic_error("the scene is not full");
  }
  report("filling a scene with 200 NPCs and 300 effects", fill / 1000, "µs");
}

// Each scene has exits to its neighbours, and the target lies behind none: all are searched.
double nanosecondsPerExit(int count) {
  constexpr int exitsEach = 6;
  Services services;
  Json scenes = Json::map();
  for (int scene = 0; scene < count; ++scene) {
    Json exits = Json::list();
    // Scene n leads to the next six, and the numbers wrap: among 30, scene 28 leads to 29, 0, 1,
    // 2, 3 and 4.
    for (int i = 1; i <= exitsEach; ++i) exits.add(Json::map({{"id", (scene + i) % count}, {"posX", i}, {"posY", i}}));
    scenes.set(std::to_string(scene), Json::map({{"exits", exits}}));
  }
  setScriptTexts({{"scene", scenes.toJson()}});
  // No scene has the id -1, so the search ends only when it has run out of exits: 1,800 of them
  // for 300 scenes, 180 for 30. Per exit, the two figures are alike if the cost grows evenly.
  return nanoseconds(count * exitsEach, [] { keep(WorldMapUtil::findMapPath(0, -1)); });
}

const Bench world{"world", [] {
                    measureMoveNotices();
                    measureFilling();
                    compare("an exit in the worst route among 300 scenes", nanosecondsPerExit(300), "among 30",
                            nanosecondsPerExit(30));
                  }};

}  // namespace
