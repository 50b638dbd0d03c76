/*
 * Takes the sample's content through packing, loading, frames and unloading, driven partly from
 * C++ and partly by Lua texts. The fixture fills a package store in a temporary folder, gives the
 * scripts their classes and steps time by hand, so a test asks for a load, passes frames and only
 * then reads results. Most state sits in shared objects reached through the<...>(), and globals
 * set by one script text are read by later ones. The tests cover a scene in use, repeated and
 * broken-off loads, a failed load, handles kept too long and the reach of the script classes.
 */
#include <gtest/gtest.h>

#include "app/script_classes.h"
#include "core/scripts/lua_binder.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/frame/input.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_machine.h"
#include "engine/space/physics.h"
#include "engine/space/renderer.h"
#include "engine/stage/loaded_scenes.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"
#include "sample_folder.h"
#include "stepping.h"
#include "temporary_folder.h"

using namespace client;

namespace {

// Carries a script's function to where an attack is told by name. No C++ here calls it; in the
// first test the call comes while the animator plays action 2.
struct HitListener : Component {
  Callback<void()> onAttack;
};
void describe(Class<HitListener> c) {
  c.base<Component>()
      .field<&HitListener::onAttack>("onAttack")
      .method<[](HitListener& it) { it.onAttack(); }>("OnAttack");
}

// The sample's scenes and models in their packages, and scripts that see all classes.
struct SampleStage : testing::Test, Stepped {
  // The members exist before this body runs, so the folder is already there to be named as the
  // package store. Both folders are set and the content is packed before
  // ResourceManager::Instance() is called at the end.
  SampleStage() {
    the<Application>().packageStore = folder.path();
    the<Application>().dataFolder = sampleFolder;
    packContent(sampleFolder / "content", folder / "vhResources");
    listScriptClasses();
    the<Classes>().add<HitListener>();
    // The deferred bindings are added together with the immediate ones, so no test here has to
    // wait for their turn. A name without a class in Classes is passed over.
    for (auto* bindings : {&the<LuaBinder>().immediate, &the<LuaBinder>().deferred}) {
      for (auto& binding : *bindings) {
        if (auto* info = the<Classes>().find(binding.name)) scripts.addClass(*info, binding.table);
      }
    }
    ResourceManager::Instance();
  }

  // Gives the package back before the scene stands.
  std::shared_ptr<AsyncOperation> load(const std::string& name) {
    // The cast gives null if the result is no AssetPackage. The pointer is needed for scenes.load,
    // so the unloading may only follow that call.
    auto* package = dynamic_cast<AssetPackage*>(ResourceManager::Instance().LoadSync(name, ResourceType::Scene));
    auto loading = scenes.load(name, package);
    ResourceManager::Instance().UnloadImmediate(name, ResourceType::Scene);
    return loading;
  }
  // The ray starts below the ground and points up, so it needs no knowledge of the ground's
  // height, only that it lies above y = -20.
  static bool hasGround() { return the<Physics>().nearest({{5, -20, 5}, {0, 1, 0}}, 50, 256).has_value(); }
  // Gives the first result only, and an empty Value for a text that returns nothing, such as one
  // that just assigns. An error in the text comes out as ScriptError.
  Value run(const std::string& text) {
    auto results = scripts.runText(text);
    return results.empty() ? Value() : results[0];
  }

  // Members end in reverse order, so the scripts are gone before the folder with the packages is.
  TemporaryFolder folder;
  ScriptMachine scripts;
  LoadedScenes& scenes = the<LoadedScenes>();
};

TEST_F(SampleStage, AScriptPutsAModelOnTheGroundAndHearsItsHit) {
  // The operation is kept in a global, because each run is a text of its own and a local would be
  // lost to the next.
  run(R"(loading = Engine.LoadedScenes.load("meadow", ResourceManager.Instance:LoadSync("meadow", ResourceType.Scene)))");
  passFrames();
  // After one frame the load has begun but not ended; the two frames that follow complete it.
  EXPECT_EQ(run("return loading.progress > 0 and not loading.isDone"), true);
  passFrames(2);
  // The hero is put where an upward ray meets the ground. The action is set last, so the frames
  // counted from began include the whole way to the hit.
  run(R"(assert(loading.isDone and not loading.failed)
         hero = ResourceManager.Instance:LoadSync("Role/10001", ResourceType.Model):make()
         hero.position = Engine.Physics.nearest({origin = {8, -20, 0.001}, direction = {0, 1, 0}}, 50, 256).point
         local began = Engine.Time.frame
         hero:add("HitListener").onAttack = function() hitAfter = Engine.Time.frame - began end
         hero:get("Animator").action = 2)");
  EXPECT_NEAR(run("return hero.position.y").as<float>(), -0.95, 0.01);
  // Fifteen frames are 0.5 seconds, which leaves room after the expected hit: 9 frames of 1/30
  // make 0.3.
  passFrames(15, 1.0 / 30);
  EXPECT_EQ(run("return hitAfter"), 9) << "0.3 seconds";
  for (auto& line : the<Log>().lines()) EXPECT_EQ(line.level, LogLevel::info) << line.text;
}

TEST_F(SampleStage, ScenesComeAndGoAndLeaveNothingBehind) {
  // Loaded and held before the first count, so it is in both counts and does not look like
  // something the rounds left behind.
  Ref shader = ResourceManager::Instance().LoadShader("Custom/Lit");
  // Clears away what nobody holds any more, which would otherwise swell the first count.
  the<Assets>().sweep();
  auto standing = [] {
    return std::array{the<Scenes>().roots().size(), the<Assets>().living().size(), the<Assets>().packages().size()};
  };
  const auto before = standing();
  for (int round = 0; round < 100; ++round) {
    auto givenUp = load("meadow");
    // Passes 0, 1 or 2 frames in turn, each fewer than the three a load is given below, so the
    // unload meets the load at different stages.
    passFrames(round % 3);
    scenes.unload("meadow");
    // A load that is given up must still end, as failed and without another frame, or whoever
    // waits for it would wait forever.
    EXPECT_TRUE(givenUp->isDone && givenUp->failed);

    auto loading = load("meadow");
    passFrames(3);
    ASSERT_TRUE(loading->isDone && scenes.setActive("meadow"));
    // Sweeps while the scene stands: the ground, its texture and the skybox checked next must
    // count as in use.
    the<Assets>().sweep();
    ASSERT_TRUE(hasGround());
    auto roots = scenes.find("meadow")->roots();
    ASSERT_EQ(roots.size(), 2u);
    ASSERT_TRUE(roots[0]->child("ground")->get<Renderer>()->material()->get<Ref<Texture>>(Material::mainTexture));
    ASSERT_TRUE(the<RenderSettings>().skybox);

    // Made while meadow is the active scene and destroyed only after the unload, so the Ref has to
    // bear use at that point.
    Ref actor = &the<Scenes>().make("actor");
    scenes.unload("meadow");
    ASSERT_FALSE(hasGround() || the<RenderSettings>().skybox);
    actor->destroy();
  }
  // One more frame lets work put off until then finish before the counts are compared.
  passFrames();
  EXPECT_EQ(standing(), before);
  EXPECT_EQ(scenes.names(), std::vector{scenes.activeName()});
}

TEST_F(SampleStage, ASceneThatIsNotInItsPackageFails) {
  // The package is that of quarry but the scene asked of it is cave. The load must end as failed
  // within a frame and be logged once, not throw.
  auto* package = dynamic_cast<AssetPackage*>(ResourceManager::Instance().LoadSync("quarry", ResourceType::Scene));
  auto loading = scenes.load("cave", package);
  passFrames();
  EXPECT_TRUE(loading->isDone && loading->failed);
  EXPECT_EQ(the<Log>().count("cave.scene"), 1u);
}

TEST_F(SampleStage, WhatAScriptKeepsOfAnUnloadedSceneIsOnlyAnErrorToUse) {
  run(R"(package_ = ResourceManager.Instance:LoadSync("meadow", ResourceType.Scene)
         Engine.LoadedScenes.load("meadow", package_))");
  passFrames(3);
  // Reading the mesh's triangles first proves the handle works, so the later error comes from the
  // unload. The rays have a NaN origin, no direction, or numbers whose squares exceed a float;
  // pcall accepts an answer as well as an error, as long as the call returns.
  run(R"(scene = Engine.LoadedScenes.find("meadow")
         ground = Engine.Physics.nearest({origin = {5, -20, 5}, direction = {0, 1, 0}}, 50, 256).collider
         assert(ground.mesh.triangles > 0)
         for _, ray in ipairs {{origin = {0/0, 0, 0}, direction = {0, 1, 0}}, {origin = {5, 0, 5}, direction = {0, 0, 0}},
                               {origin = {5, -1e38, 5}, direction = {0, 1e38, 0}}} do
           pcall(Engine.Physics.hits, ray, math.huge, -1)
         end
         Engine.LoadedScenes.unload("meadow")
         ResourceManager.Instance:UnloadImmediate("meadow", ResourceType.Scene))");
  passFrames();
  for (const char* use : {"return scene.roots", "return ground.mesh"}) EXPECT_THROW(run(use), ScriptError) << use;
}

TEST_F(SampleStage, ScriptsReachTheEnginesClasses) {
  for (auto* bindings : {&the<LuaBinder>().immediate, &the<LuaBinder>().deferred}) {
    for (auto& [name, table] : *bindings) {
      // The table may be null, hence the first test. Comparing with std::string compares the text
      // and not the pointers. Names in other tables need no class here.
      bool isOfEngine = table && (table == std::string("Engine") || table == std::string("Tween"));
      EXPECT_TRUE(!isOfEngine || the<Classes>().find(name)) << name;
    }
  }
  // The key goes down before the questions, since one of them asks whether it is held.
  the<Input>().press(Key::escape);
  run("rig = Engine.Assets.load('camRoot'):make(); node = Engine.Node.New('node')");
  for (const char* truth : {
           "Engine.Input.isHeld(Engine.Key.escape)",
           "Engine.Camera.main:rayThrough({Engine.Screen.width / 2, Engine.Screen.height / 2}).direction.y > 0.6",
           "Engine.Rect.contains(Engine.Rect.New(1, 1, 2, 2), {2, 2})",
           "Engine.Material.New(Engine.Assets.shader('Unlit/Transparent')).renderQueue == 3000",
           "Engine.RenderTexture.New(4, 2).height == 2",
           "node:add('Light').type == Engine.LightType.point",
           "node:add('CharacterController'):hitBy({origin = {0, -5, 0}, direction = {0, 2, 0}}) == 4",
       }) {
    EXPECT_EQ(run(std::string("return ") + truth), true) << truth;
  }
  run(R"(Tween.Tweens.turn(node, {0, 350, 0}, 1, Tween.RotateMode.fast):with(Tween.Ease.linear)
         Tween.Tweens.moveAlong(rig, {{0, 0, 0}, {1, 1, 0}, {2, 0, 0}}, 1, Tween.PathType.catmullRom, Tween.PathMode.topDown2D))");
  // A quarter of the turn: fast takes the short way, so 350 degrees count as -10 and a quarter is
  // -2.5, where the long way would give 87.5.
  passFrames(1, 0.25);
  EXPECT_NEAR(run("return node.angles.y").as<float>(), -2.5, 1e-3);
  // On a straight line from {0, 0} to {1, 1} y would equal x, so the lead of 0.05 shows the curve.
  EXPECT_EQ(run("return rig.position.y > rig.position.x + 0.05 and rig.angles.z > 40"), true)
      << "bent, and facing along";
}

}  // namespace
