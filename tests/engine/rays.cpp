/*
 * Shoots rays at colliders and compares the distances, loads damaged and sound meshes, turns nodes
 * and looks for what lies under a tap. Rays gets its services through Stepped and turns a miss
 * into -1, so hits and misses fit into one table.
 */
#include <gtest/gtest.h>

#include "engine/log.h"
#include "engine/packages/asset_package.h"
#include "engine/scenes/rotation.h"
#include "engine/space/mesh_collider.h"
#include "engine/space/physics.h"
#include "engine/space/round_colliders.h"
#include "engine/stage/flat_shapes.h"
#include "engine/ui/touches/ui_events.h"
#include "tests/ui_stage.h"

using namespace engine;
using namespace std::string_literals;

namespace {

constexpr glm::vec3 alongX{1, 0, 0}, alongY{0, 1, 0}, alongZ{0, 0, 1};

struct Rays : testing::Test, Stepped {
  template <class Shape>
  Node& place(const char* name, glm::vec3 position) {
    Node& node = the<Scenes>().make(name);
    node.setPosition(position);
    node.add<Shape>();
    return node;
  }
  static float distance(const Ray& ray, float length = Physics::endless) {
    auto hit = the<Physics>().nearest(ray, length);
    return hit ? hit->distance : -1;
  }
};

TEST_F(Rays, HitEveryShapeWhereItIs) {
  place<BoxCollider>("box", {0, 0, 0}).setScale({1, 4, 1});
  place<SphereCollider>("sphere", {10, 0, 0});
  place<CapsuleCollider>("capsule", {20, 0, 0});
  Node& slope = makePlane("slope");
  slope.setPosition({40, 0, 0});
  slope.setAngles({0, 0, 45});
  // The box reaches from -2 to 2, so a ray from -20 meets it after 18. On the sphere, 0.3 beside
  // the middle, the surface is 0.4 below it: 5 - 0.4 = 4.6. The slope is 2 high where x is 42 and
  // is hit from both sides, after 22 from below and 18 from above. A start inside gives 0; NaN or
  // a zero direction gives a miss.
  const std::pair<Ray, float> cases[] = {
      {{{0, -20, 0}, alongY}, 18},      {{{0, 1, 0}, alongZ}, 0},          {{{0, 3, 0}, alongY}, -1},
      {{{10.3f, -5, 0}, alongY}, 4.6f}, {{{10.4f, -5, 0.4f}, alongY}, -1}, {{{20, -5, 0}, alongY}, 4},
      {{{15, 0.4f, 0}, alongX}, 4.5f},  {{{20, 0.8f, -5}, alongZ}, 4.6f},  {{{20, 1.1f, -5}, alongZ}, -1},
      {{{42, -20, 0}, alongY}, 22},     {{{42, 20, 0}, -alongY}, 18},      {{{44, -20, 0}, alongY}, -1},
      {{{NAN, -20, 0}, alongY}, -1},    {{{40, -20, 0}, {0, 0, 0}}, -1}};
  for (auto& [ray, expected] : cases) EXPECT_NEAR(distance(ray), expected, 1e-4) << ray.origin.x << " " << ray.origin.y;
  EXPECT_EQ(distance({{42, -20, 0}, alongY}, 21.9f), -1);

  Node& carrier = the<Scenes>().make();
  slope.setParent(&carrier);
  // This ray comes before the carrier moves, so a place remembered from it would show as 22
  // instead of 25.
  distance({{42, -20, 0}, alongY});
  carrier.setPosition({0, 3, 0});
  EXPECT_NEAR(distance({{42, -20, 0}, alongY}), 25, 1e-4);
}

TEST_F(Rays, FollowTheLayersFromNearToFar) {
  Node &far = place<BoxCollider>("far", {0, 9, 0}), &near = place<BoxCollider>("near", {0, 3, 0});
  place<BoxCollider>("ignored", {0, 1, 0}).layer = Physics::ignoredLayer;
  auto names = [](uint32_t layers) {
    std::string all;
    for (auto& hit : the<Physics>().hits({{0, 0, 0}, alongY}, Physics::endless, layers))
      all += hit.collider->node().name + " ";
    return all;
  };
  EXPECT_EQ(names(Physics::defaultLayers), "near far ");
  near.layer = 8;
  // The mask has one bit for each layer: 256 is 1 << 8.
  EXPECT_EQ(names(256), "near ");
  EXPECT_EQ(names(Physics::allLayers), "ignored near far ");
  EXPECT_EQ(distance({{0, 0, 0}, alongY}), 2.5f);
  // Both are gone for rays at once, before a frame passes.
  near.destroy();
  far.setActive(false);
  EXPECT_EQ(names(Physics::defaultLayers), "");
}

TEST_F(Rays, DamagedMeshesAreNamedInTheLog) {
  // The points end in a bare carriage return, and what follows must still be read as a new line.
  const std::string points = "v 0 0 0\nv 1 0 0\nv 1 0 1\nv 0 0 1\r";
  std::string endless = "f";
  for (int i = 0; i < 60'000; ++i) endless += " 1/1/1 2 3";
  std::string round = "f", rounds;  // 200 times the work of a fine hill
  for (int i = 0; i < 1000; ++i) round += " 1";
  for (int i = 0; i < 21; ++i) rounds += round + "\n";
  for (const std::string& rest : {"f 1 2 5"s, "f 1 2 3 9"s, "f 1 2 -9"s, "f 1 2 3 -9"s, "f 0 1 2"s, "v nan 0 0"s,
                                  "v 0 -inf 0"s, "v 1e99 0 0"s, endless, rounds}) {
    the<Log>().clear();
    EXPECT_FALSE(AssetPackage("hill.ab", {{"hill.obj", points + rest}}).load("hill")) << rest;
    EXPECT_EQ(the<Log>().count("hill.obj"), 1u) << rest;
  }
  const std::string others = "t a 2000000000/0/0\nvt 0 0\nusemtl grass\n";
  // Counting back from four points, -4 is the first. The numbers after a slash may point nowhere,
  // since the face is built from the ones before it. Four corners make two triangles, which is 6
  // corners.
  AssetPackage sound("hill.ab", {{"hill.obj", points + others + " f -4/-1/-9 2//7\t3/8 4 # a meadow\r\n"}});
  EXPECT_EQ(dynamic_cast<Mesh&>(*sound.load("hill")).corners().size(), 6u);
}

TEST_F(Rays, NodesLookWhereTheyAreTold) {
  Node& eye = the<Scenes>().make().addChild();
  eye.parent()->setAngles({10, 70, 180});
  for (glm::vec3 way : {glm::vec3(0.6f, 0, 0.8f), alongY, -alongZ}) {
    eye.lookAt(way * 5.0f);
    EXPECT_LT(glm::distance(eye.forward(), way), 2e-3);
  }
  eye.setWorldAngles({0, 90, 0});
  EXPECT_LT(glm::distance(eye.forward(), alongX), 1e-4);
  // The rotation is no longer of unit length; the angles must come out the same.
  eye.setRotation(rotationBy({0, 60, 0}) * 0.7f);
  EXPECT_NEAR(eye.angles().y, 60, 1e-3);
  EXPECT_EQ(eye.child(""), &eye);
}

TEST(Taps, PassThroughTheWorldAndWhatIsScaledToNothing) {
  UiStage stage;
  Node& button = stage.button(stage.root, "button", {0, 0}, -5).node();
  // A scale with a zero in it has no inverse. The flat button must still be found, and the one
  // shrunk to a point must not get in the way.
  button.setScale({1, 1, 0});
  stage.button(stage.root, "shrunk", {200, 0}, 5).node().setScale({0, 0, 0});
  Node& ground = the<Scenes>().make("ground");
  ground.layer = 8;
  ground.add<BoxCollider>();
  passFrames();
  EXPECT_EQ(the<UiEvents>().under({568, 320}), &button);
}

}  // namespace
