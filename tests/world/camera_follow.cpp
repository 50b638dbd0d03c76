#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "tests/small_world.h"
#include "world/camera/camera_control.h"
#include "world/camera/camera_rig.h"
#include "world/camera/camera_view_handle.h"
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

TEST_F(CameraFollow, ComesBackToItsViewHoweverFastTheBlowsFall) {
  enter();
  const Camera& camera = *the<CameraRig>().camera();
  CameraControl& control = *CameraControl::Instance();
  CameraViewHandle& view = *CameraViewHandle::ofWorld();
  const float normal = camera.fieldOfView;
  const struct {
    const char* blow;
    std::function<void()> fall;
  } cases[] = {
      {"a pull longer than the pause", [&] { control.PullCamera(0, 30, 10); }},
      {"a pull with a shake in it",
       [&] { control.PullCamera(0, 10, 10), passFrames(2, 0.1), control.ShakePosition(0.3f, 1); }},
      {"a zoom longer than the pause", [&] { view.SetFovDiffValue(0, 10, 2); }},
      {"a zoom that ends during a pull", [&] { view.SetFovDiffValue(0, 5, 0.9f), control.PullCamera(0, 30, 5); }},
      {"a zoom in steps and a pull",
       [&] {
         view.TweenToFOVDiffValue(0, 5, 1, [&](float step) { view.RestortLastSlideFieldOfView(step); });
         control.PullCamera(15, 30, 5);
       }},
  };
  for (const auto& [blow, fall] : cases) {
    SCOPED_TRACE(blow);
    float widest = 0;
    for (int blows = 0; blows < 8; ++blows) {
      fall();
      for (int frame = 0; frame < 8; ++frame) {
        passFrames(1, 0.1);
        widest = std::max(widest, camera.fieldOfView);
      }
    }
    EXPECT_NEAR(widest, normal + 10, 2);
    passFrames(40, 0.1);
    EXPECT_FLOAT_EQ(camera.fieldOfView, normal);
  }
}

TEST_F(CameraFollow, KeepsWhatElseChangesTheViewDuringAPull) {
  enter();
  Camera& camera = *the<CameraRig>().camera();
  const std::function<void()> changes[] = {
      [] { CameraViewHandle::ofWorld()->setCameraFieldOfView(30); },
      [&] { camera.fieldOfView += 30 - CameraViewHandle::ofWorld()->cameraFieldOfView(); }};
  for (const auto& change : changes) {
    CameraViewHandle::ofWorld()->setCameraFieldOfView(50);
    CameraControl::Instance()->PullCamera(0, 15, 10);
    passFrames(3, 0.1);
    change();
    EXPECT_GT(camera.fieldOfView, 35);
    passFrames(10, 0.1);
    EXPECT_FLOAT_EQ(camera.fieldOfView, 30);
  }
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
