#include "engine/stage/graphics.h"

#include <gtest/gtest.h>

#include "engine/loop/engine_classes.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node_template.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "engine/space/renderer.h"
#include "engine/values/json.h"
#include "tests/stepping.h"

using namespace engine;

namespace {

struct Drawn : testing::Test, Stepped {};

struct Blur : Component, ImageEffect {
  void onImage(RenderTexture& source, RenderTexture& destination) override {
    RenderTexture small(source.width / 2, source.height / 2);
    the<Graphics>().blit(source, small);
    material.set("_Distance", 3.0f);
    the<Graphics>().blit(small, destination, &material, 1);
    material.set("_Distance", 0.0f);
  }
  Material material;
};

TEST_F(Drawn, CamerasKeepTheOrderOfTheirCreation) {
  auto make = [](bool isMain) {
    auto& camera = the<Scenes>().make().add<Camera>();
    camera.isMain = isMain;
    return &camera;
  };
  const std::vector cameras{make(false), make(true), make(true)};
  cameras[1]->setEnabled(false);
  EXPECT_EQ(Camera::main(), cameras[2]);
  cameras[1]->setEnabled(true);
  EXPECT_EQ(Camera::all(), cameras);
  EXPECT_EQ(Camera::main(), cameras[1]);
}

TEST_F(Drawn, ThePassesOfImageEffectsAreRecorded) {
  Node& eye = the<Scenes>().make();
  eye.add<Camera>();
  auto& blur = eye.add<Blur>();
  passFrames(2);
  auto& passes = the<Graphics>().passes();
  ASSERT_EQ(passes.size(), 2u);
  EXPECT_EQ(passes[0].to, glm::ivec2(568, 320));
  EXPECT_EQ(passes[1].material->get<float>("_Distance"), 3);
  EXPECT_EQ(passes[1].pass, 1);
  blur.setEnabled(false);
  passFrames();
  EXPECT_TRUE(passes.empty());
}

TEST_F(Drawn, ACopyHasTheValuesOfItsOriginalInMaterialsOfItsOwn) {
  addEngineClasses();
  AssetPackage shaders("shader.ab",
                       {{"old.shader", R"({"name": "Lit"})"}, {"new.shader", R"({"name": "Lit", "renderQueue": 7})"}});
  the<Assets>().gameShaders = [&](const std::string& name) { return shaders.shader(name); };
  Node& model = NodeTemplate::from(Json::parse(R"({"components": [{"class": "MeshRenderer", "materials": [
    {"shader": "Lit", "values": {"_Color": [1, 0, 0, 1], "_Shine": 2}, "scale": [2, 3]}, {"renderQueue": 9}]}]})"))
                    .make();
  auto copied = copyOf(model).get<Renderer>()->materials();
  model.get<Renderer>()->material()->setColor(black);
  ASSERT_EQ(copied.size(), 2u);
  EXPECT_EQ(copied[0]->color(), (Color{1, 0, 0, 1}));
  EXPECT_EQ(copied[0]->get<float>("_Shine"), 2);
  EXPECT_EQ(copied[0]->tiling().scale, glm::vec2(2, 3));
  EXPECT_EQ(copied[0]->renderQueue(), 7);
  EXPECT_EQ(copied[1]->renderQueue(), 9);
}

}  // namespace
