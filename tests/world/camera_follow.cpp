#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "tests/small_world.h"
#include "world/camera/camera_control.h"
#include "world/camera/camera_rig.h"
#include "world/camera/camera_z_frustum.h"

using namespace client;

namespace {

using CameraFollow = SmallWorld;

TEST_F(CameraFollow, StaysOnItsTargetUnlessAScriptMovesIt) {
  enter();
  const Node& rig = *the<CameraRig>().root();
  player().walking({{23, 21}});
  ticks(5);
  EXPECT_EQ(rig.position(), player().avatar()->worldPosition());
  the<GlobalVar>().isMovingCam = true;
  ticks(20);
  EXPECT_LT(rig.position().x, 22);
  the<GlobalVar>().isMovingCam = false;
  ticks(1);
  EXPECT_EQ(rig.position().x, 23);

  CameraControl::Instance()->SetFollowTarget(nullptr);
  player().setTitlePoint(5, 5, true);
  ticks(1);
  EXPECT_EQ(rig.position().x, 23);
  lua("LuaUtil.SetFollowTarget()");
  EXPECT_EQ(rig.position().x, 5);
}

TEST_F(CameraFollow, PullsAndShakes) {
  enter();
  Camera& camera = *the<CameraRig>().camera();
  const float normal = camera.fieldOfView;
  CameraControl::Instance()->PullCamera(0, 15, 10);
  passFrames(5, 0.1);
  EXPECT_NEAR(camera.fieldOfView, normal + 10, 0.01);
  passFrames(6, 0.1);
  EXPECT_FLOAT_EQ(camera.fieldOfView, normal);

  CameraControl::Instance()->PullCamera(0, 15, 10);
  passFrames(2, 0.1);
  const float pulled = camera.fieldOfView;
  camera.node().setPosition({0, 0, 1});
  CameraControl::Instance()->ShakePosition(0.5f, 1);
  passFrames(1, 0.1);
  EXPECT_NE(camera.node().position(), glm::vec3(0, 0, 1));
  passFrames(5, 0.1);
  EXPECT_EQ(camera.node().position(), glm::vec3(0));
  EXPECT_EQ(camera.fieldOfView, pulled);
}

TEST(CameraView, HoldsWhatTouchesItsPlanes) {
  Stepped stepped;
  EXPECT_FALSE(CameraControl::Instance() || CameraControl::Instance());
  EXPECT_EQ(the<Log>().count("no camera rig"), 1u);

  auto& camera = the<Scenes>().make().add<Camera>();
  camera.node().setAngles({0, 0, 180});
  camera.fieldOfView = 90;
  camera.farClip = 30;
  CameraZFrustum frustum;
  EXPECT_TRUE(frustum.IsZFrustumInSphere({0, 0, -99}, 0));
  frustum.CalcZFrustumPanel(camera);
  const float side = 10 * Camera::aspect();
  const struct {
    glm::vec3 center;
    float radius;
    bool seen;
  } cases[] = {{{0, 0, 0.1f}, 0, true},      {{0, 0, 31}, 1.001f, true},       {{0, 0, 31}, 0.99f, false},
               {{0, 11, 10}, 0.71f, true},   {{0, 11, 10}, 0.7f, false},       {{0, -11, 10}, 0.7f, false},
               {{side, 0, 10}, 0.01f, true}, {{side + 1, 0, 10}, 0.4f, false}, {{-side - 1, 0, 10}, 0.4f, false},
               {{0, 0, -5}, 1, false}};
  for (auto [center, radius, seen] : cases) {
    EXPECT_EQ(frustum.IsZFrustumInSphere(center, radius), seen) << center.x << " " << center.y << " " << center.z;
  }

  camera.orthographic = true;
  frustum.CalcZFrustumPanel(camera);
  EXPECT_FALSE(frustum.IsZFrustumInSphere({0, 9, 10}, 0));
}

}  // namespace
