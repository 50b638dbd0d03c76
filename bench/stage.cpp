/*
 * Times two kinds of work on a full stage: rays that look for the ground among many boxes, and the
 * frames of many animators. Each is set beside a bare counterpart that does the core of the job
 * without the engine: Bullet's own ray test on the same triangles, and a loop that only moves clip
 * times on. Both sides get the same input, so the gap between them is what the engine adds.
 */
#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <cmath>
#include <random>

#include "bench/bench.h"
#include "engine/frame/time.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/space/mesh_collider.h"
#include "engine/space/physics.h"
#include "engine/stage/animator.h"

namespace {
using namespace engine;

// Number of boxes, rays and animators. The printed names spell out 1,000, so they have to change
// along with it.
constexpr int onStage = 1000;

struct BareRay : btTriangleRaycastCallback {
  using btTriangleRaycastCallback::btTriangleRaycastCallback;
  // The returned fraction becomes the new limit of the ray, so later triangles count only if they
  // are nearer. In the end m_hitFraction holds the nearest hit, or 1 if there was none.
  btScalar reportHit(const btVector3&, btScalar fraction, int, int) override { return fraction; }
};

void measureGroundRays() {
  constexpr int side = 100;  // 20,000 triangles
  Services services;
  std::vector<glm::vec3> points;
  std::vector<int> corners;
  for (int z = 0; z <= side; ++z) {
    for (int x = 0; x <= side; ++x) {
      // A row has side + 1 points, so the point behind is 101 further on. The first cell has the
      // corners 0, 1, 102 and 0, 102, 101. The last row and column add points but no cells.
      const int at = int(points.size()), behind = at + side + 1;
      points.emplace_back(x, 2 * std::sin(x * 0.3) * std::cos(z * 0.2), z);
      if (x < side && z < side) corners.insert(corners.end(), {at, at + 1, behind + 1, at, behind + 1, behind});
    }
  }
  Mesh mesh;
  mesh.set(points, corners);
  Node& ground = the<Scenes>().make("scene").addChild("ground");
  ground.layer = 8;
  ground.add<MeshCollider>().mesh = &mesh;

  std::mt19937 random(1);
  std::uniform_real_distribution<float> anywhere(0, side);
  std::vector<glm::vec3> starts;
  for (int i = 0; i < onStage; ++i) {
    Node& actor = the<Scenes>().make();
    actor.setPosition({anywhere(random), 0, anywhere(random)});
    actor.add<BoxCollider>();
    // The ground lies between -2 and 2. From 20 below the actor, a ray of 50 upwards ends at 30
    // and so crosses it.
    starts.push_back(actor.position() + glm::vec3(0, -20, 0));
  }
  auto cast = [&] {
    // 256 is 1 << 8, the bit of the ground's layer. It keeps the ray to the ground although it
    // starts right below a box.
    for (glm::vec3 start : starts) keep(the<Physics>().nearest({start, {0, 1, 0}}, 50, 256).value());
  };

  // Bullet reads points and corners in place through these pointers, so both vectors must stay
  // alive and unchanged while the shape is in use.
  btTriangleIndexVertexArray triangles(int(corners.size() / 3), corners.data(), 3 * sizeof(int), int(points.size()),
                                       &points[0].x, sizeof(glm::vec3));
  btBvhTriangleMeshShape shape(&triangles, true);
  auto castBare = [&] {
    for (glm::vec3 start : starts) {
      BareRay ray({start.x, start.y, start.z}, {start.x, start.y + 50, start.z});
      shape.performRaycast(&ray, ray.m_from, ray.m_to);
      keep(ray.m_hitFraction);
    }
  };
  compare("a ground ray among 1,000 boxes", nanoseconds(onStage, cast), "Bullet on the mesh alone",
          nanoseconds(onStage, castBare));
  report("allocations of 1,000 rays", double(allocationsIn(cast)), "");
}

void measureAnimators() {
  constexpr int frames = 100;
  Services services;
  the<Time>().delta = 1.0f / 30;
  struct Bare {
    float time, length;
  };
  std::vector<Bare> bare;
  for (int i = 0; i < onStage; ++i) {
    // Lengths run from 0.5 to 1.499 s, so the clips don't wrap in the same frame. 100 frames of
    // 1/30 s last 3.3 s, in which even the longest wraps twice.
    bare.push_back({0, 0.5f + float(i) / onStage});
    the<Scenes>().make().add<Animator>().setClips({{0, {"wait", bare.back().length, true}}});
  }
  auto run = [] {
    for (int frame = 0; frame < frames; ++frame) the<Scenes>().frame();
  };
  auto runBare = [&] {
    for (int frame = 0; frame < frames; ++frame) {
      for (Bare& each : bare) {
        // Taking off the length keeps the overshoot: with a length of 0.51, the 16th step reaches
        // 0.533 and goes on from 0.023.
        if ((each.time += 1.0f / 30) >= each.length) each.time -= each.length;
      }
      keep(bare);
    }
  };
  compare("a frame of 1,000 animators", nanoseconds(frames, run), "a bare loop", nanoseconds(frames, runBare));
}

const Bench stage{"stage", [] {
                    measureGroundRays();
                    measureAnimators();
                  }};

}  // namespace
