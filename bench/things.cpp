/*
 * Measures the creatures of the game world in bulk: their walking, the culling pass over them, the
 * registry that finds them by id, and the test of a sphere against the camera's view. A shared set
 * of helpers lays a hilly ground, places a herd on it and puts up a camera. Each measurement
 * starts with Services of its own, so it has to build its whole scene again. The generators keep
 * their default seed, which puts the herd in the same places every time.
 */
#include <fmt/format.h>

#include <cmath>
#include <random>
#include <stdexcept>
#include <unordered_map>

#include "actors/living/animal_player.h"
#include "actors/model/utils.h"
#include "bench/bench.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "engine/space/mesh_collider.h"
#include "records/things/an_data.h"
#include "tests/client_start.h"
#include "world/game_world.h"
#include "world/registry/thing_util.h"

namespace {
using namespace client;

constexpr int fieldSize = 100;

// 20,000 triangles of hills.
void layHills(Mesh& mesh) {
  std::vector<glm::vec3> points;
  std::vector<int> corners;
  for (int z = 0; z <= fieldSize; ++z) {
    for (int x = 0; x <= fieldSize; ++x) {
      // A row has 101 points. The first cell is split into 0, 1, 101 and 1, 102, 101.
      const int here = int(points.size()), next = here + fieldSize + 1;
      points.emplace_back(x, std::sin(x * 0.3) + std::cos(z * 0.2), z);
      if (x < fieldSize && z < fieldSize)
        corners.insert(corners.end(), {here, here + 1, next, here + 1, next + 1, next});
    }
  }
  mesh.set(std::move(points), std::move(corners));
  Node& ground = the<Scenes>().make();
  ground.layer = 8;
  ground.add<MeshCollider>().mesh = &mesh;
}

// Monsters all over the field, each with its root.
std::vector<AnimalPlayer*> addHerd(int count) {
  // The using line makes CreateRoot public, so that it can be called from here.
  struct Monster : AnimalPlayer {
    using AnimalPlayer::CreateRoot;
  };
  std::minstd_rand random;
  // Places lie between 5 and 85. A walk leads at most 5 further along x, so it stays on the ground
  // of 100.
  std::uniform_real_distribution<float> place(5, fieldSize - 15);
  std::vector<AnimalPlayer*> herd;
  for (int id = 1; id <= count; ++id) {
    auto data = std::make_shared<AnData>();
    data->roleId = id;
    data->px = place(random);
    data->py = place(random);
    data->spd = 1;
    auto monster = ThingPlayer::make<Monster>();
    monster->setData(data);
    monster->CreateRoot();
    the<ThingUtil>().add(*monster);
    // The list doesn't own the monsters: the local shared pointer ends with each turn, and what
    // was handed to ThingUtil has to keep them alive.
    herd.push_back(monster.get());
  }
  return herd;
}

Camera& addCameraOverTheField() {
  Camera& camera = addCameraRig();
  camera.node().parent()->parent()->setPosition({50, 0, 50});
  // A view of 30 from the middle of a field of 100 leaves part of the herd out of reach, so a pass
  // meets both cases.
  camera.farClip = 30;
  return camera;
}

void measureWalking(int count) {
  Services services;
  Mesh hills;
  layHills(hills);
  const auto herd = addHerd(count);
  constexpr int ticks = 30;
  // Puts everyone back to the start with a fresh path; without it, later runs would time walkers
  // that have already arrived. The path zigzags in half steps: (0.5, 0.5), (1, 0), (1.5, 0.5) and
  // so on up to (5, 0).
  auto setOff = [&] {
    for (AnimalPlayer* each : herd) {
      const glm::vec2 home{each->data()->px, each->data()->py};
      each->stopMove();
      each->setPosition(home);
      AnimalPlayer::Path path;
      for (int leg = 1; leg <= 10; ++leg) path.push_back(home + glm::vec2(leg, leg % 2) * 0.5f);
      each->walking(path);
    }
  };
  auto walk = [] {
    for (int tick = 0; tick < ticks; ++tick) the<FrameTimerManager>().frameHandle();
  };
  // The count is walkers times ticks: 2,000 walkers make 60,000 steps, and the result is the time
  // of one.
  const double ours = nanoseconds(count * ticks, setOff, walk);
  const double rays = nanoseconds(count * ticks, [&] {
    for (int tick = 0; tick < ticks; ++tick) {
      for (AnimalPlayer* each : herd) keep(Utils::GetGroundY(each->avatar()->position()));
    }
  });
  compare(fmt::format("a step of one of {} walkers", count), ours, "its ground ray alone", rays);
  // The runs above have used up the paths, so the herd sets off again before the allocations are
  // counted. The check makes sure that they are those of a walking herd, not of a standing one.
  setOff();
  if (!herd.back()->isMove()) throw std::logic_error("the herd doesn't walk");
  report("allocations of their tick", double(allocationsIn(walk)) / ticks, "");
}

void measureCulling() {
  Services services;
  Mesh hills;
  layHills(hills);
  GameWorld world;
  the<GlobalVar>().gameWorld = &world;
  addCameraOverTheField();
  addHerd(2000);
  constexpr int buckets = 13;
  const double pass = nanoseconds(buckets, [] {
    for (int i = 0; i < buckets; ++i) the<ThingUtil>().eachThing();
  });
  // The 13 calls are divided out, so this is the average of one eachThing, turned from nanoseconds
  // into microseconds.
  report("a culling pass over 2,000 objects", pass / 1000, "µs");
}

void measureRegistry() {
  Services services;
  const auto herd = addHerd(2000);
  std::vector<std::shared_ptr<ThingPlayer>> all;
  // Owning pointers are taken before the registry is cleared, so that the monsters outlive it and
  // can be put into both maps.
  for (AnimalPlayer* each : herd) all.push_back(share(each));
  the<ThingUtil>().clear();
  auto endFrame = [] { the<Scenes>().endFrame(); };
  // Everything added is removed again in the same run, so each repetition starts with an empty
  // map. The result covers one adding plus one removing.
  auto changeBoth = [&](auto add, auto remove) {
    return nanoseconds(all.size(), endFrame, [&] {
      for (auto& each : all) add(each);
      for (auto& each : all) remove(each);
    });
  };
  auto findAll = [&](auto find) {
    return nanoseconds(all.size(), [&] {
      // The ids are those of addHerd, 1 to 2000 without a gap. Both maps must hold all of them,
      // because the plain side uses what it finds without a check.
      for (int64_t id = 1; id <= std::ssize(all); ++id) keep(find(id));
    });
  };

  ThingMap ours;
  std::unordered_map<int64_t, std::shared_ptr<ThingPlayer>> plain;
  auto addOurs = [&](auto& thing) { ours.add(*thing); };
  auto addPlain = [&](auto& thing) { plain[thing->data()->roleId] = thing; };
  compare("adding and removing one", changeBoth(addOurs, [&](auto& thing) { ours.remove(*thing); }), "unordered_map",
          changeBoth(addPlain, [&](auto& thing) { plain.erase(thing->data()->roleId); }));
  for (auto& each : all) addOurs(each), addPlain(each);
  compare("finding one", findAll([&](int64_t id) { return ours.find(id); }), "unordered_map",
          findAll([&](int64_t id) { return plain.find(id)->second.get(); }));
}

void measureFrustum() {
  Services services;
  CameraZFrustum frustum;
  frustum.CalcZFrustumPanel(addCameraOverTheField());
  std::minstd_rand random;
  std::uniform_real_distribution<float> place(0, fieldSize);
  std::vector<glm::vec3> centers(1'000'000);
  for (glm::vec3& each : centers) each = {place(random), 0, place(random)};
  auto countIf = [&](auto isSeen) {
    return nanoseconds(centers.size(), [&] { keep(std::count_if(centers.begin(), centers.end(), isSeen)); });
  };
  // The planes of an upright box with normals pointing outwards: x from 35 to 65, z from 28 to 58,
  // y from -9 to 9.
  const std::vector<glm::vec4> planes{{-1, 0, 0, 35}, {1, 0, 0, -65}, {0, 0, -1, 28},
                                      {0, 0, 1, -58}, {0, 1, 0, -9},  {0, -1, 0, -9}};
  auto inPlanes = [&](glm::vec3 center) {
    // A sphere is out as soon as its centre lies more than the radius beyond one plane. For x = 34
    // the first plane gives -34 + 35 = 1, above 0.85, so it is out; x = 34.5 gives 0.5 and stays
    // in. About a tenth of the centres pass.
    return std::none_of(planes.begin(), planes.end(),
                        [&](auto& plane) { return glm::dot(plane, glm::vec4(center, 1)) > 0.85f; });
  };
  compare("a sphere against the view",
          countIf([&](glm::vec3 center) { return frustum.IsZFrustumInSphere(center, 0.85f); }), "six planes",
          countIf(inPlanes));
}

const Bench things{"things", [] {
                     for (int count : {100, 500, 2000}) measureWalking(count);
                     measureCulling();
                     measureRegistry();
                     measureFrustum();
                   }};

}  // namespace
