/*
 * Measures how long a tap on the screen takes until the player sets off, next to the path search
 * alone. A real game is started on a sample map and entered through a GameServer. Random places
 * and taps are tried until 300 of them have made the player walk, and the averages of those are
 * compared.
 */
#include <fmt/format.h>

#include <random>

#include "actors/model/utils.h"
#include "actors/own/move_util.h"
#include "actors/own/role_player.h"
#include "bench/bench.h"
#include "bench/stay.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "sample/packages/map_file.h"
#include "sample/servers/game_server.h"
#include "tests/temporary_folder.h"
#include "world/camera/camera_control.h"
#include "world/game_world.h"

namespace {
using namespace client;

// Taps all over the screen, by a player that stands all over the map.
void measureTaps(std::string_view name, const sample::MapPicture& map) {
  TemporaryFolder folder;
  GameServer server;
  Services services;
  the<Log>().enabled = false;  // most of a game is missing
  startGameOn(map, folder);
  RolePlayer& player = enterWorldOf(server);

  const auto triangles = sample::triangles(map);
  // Keeps its default seed, so each run tries the same places and taps.
  std::minstd_rand random;
  double taps = 0, searches = 0;
  int count = 0;
  while (count < 300) {
    const auto& [a, b, c] = triangles[random() % triangles.size()].corners;
    // The mean of the three corners in map units: dividing by 3 gives the centre in pixels, and by
    // 30 the units. A sum of 90 becomes 1.
    const glm::vec2 from = glm::vec2(a[0] + b[0] + c[0], a[1] + b[1] + c[1]) / 90.0f;
    auto stand = [&] {
      player.setTitlePoint(from.x, from.y, true);
      CameraControl::Instance()->MoveToFollowTarget();
    };
    // The ground under a finger depends on the camera, so player and camera must be in place
    // before it is looked up.
    stand();
    const glm::vec2 finger{random() % 1136, random() % 640};
    const auto ground = Utils::GetGroundByScreenPoint(finger, 100);
    if (!ground) continue;
    // Standing again before the tap brings the player back to the start, as an earlier tap has
    // moved it. Dividing by 1000 turns nanoseconds into microseconds.
    const double tap = nanoseconds(1000, stand, [&] { the<GlobalVar>().gameWorld->onClick(finger); });
    // A tap that leads nowhere is not counted, or cheap refusals would lower the average.
    if (!player.isMove()) continue;
    ++count;
    taps += tap;
    searches += nanoseconds(1000, [&] { keep(MoveUtil::gotoPoint(from, {ground->x, ground->z}, true, true)); });
  }
  compare(fmt::format("{}, {} triangles: tap to first report", name, triangles.size()), taps / count,
          "the path search alone", searches / count, "µs");
}

const Bench ownPlayer{"own_player", [] {
                        measureTaps("open field", sample::openField(88));
                        measureTaps("rooms", sample::rooms(98));
                        measureTaps("maze", sample::maze(123));
                      }};

}  // namespace
