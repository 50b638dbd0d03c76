#pragma once
#include <gtest/gtest.h>

#include "engine/assets/atlas.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/touches/hand.h"
#include "engine/ui/touches/ui_camera.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/ui/widgets/widget_tree.h"
#include "tests/stepping.h"

// A user interface of 1136 × 640 pixels, like the screen: a root with a camera and one panel.
struct UiStage : Stepped {
  UiStage() {
    atlas.name = "icons";
    atlas.set("red", {.width = 40, .height = 30});
    atlas.set("frame", {.width = 60, .height = 60, .left = 5, .right = 5, .top = 5, .bottom = 5});
    root.add<engine::UiRoot>();
    panel = &root.add<engine::Panel>();
    engine::Node& eye = root.addChild("Camera");
    auto& camera = eye.add<engine::Camera>();
    camera.orthographic = true;
    camera.orthographicSize = 1;
    eye.add<engine::UiCamera>();
  }

  engine::Sprite& sprite(engine::Node& parent, const char* name, glm::vec2 position, int depth = 0) {
    engine::Node& node = parent.addChild(name);
    node.setPosition({position, 0});
    auto& sprite = node.add<engine::Sprite>();
    sprite.setAtlas(&atlas);
    sprite.setSpriteName("red");
    sprite.setDepth(depth);
    return sprite;
  }
  // One that answers touches.
  engine::Sprite& button(engine::Node& parent, const char* name, glm::vec2 position, int depth = 0) {
    auto& sprite = this->sprite(parent, name, position, depth);
    engine::addWidgetCollider(sprite.node());
    return sprite;
  }

  engine::Atlas atlas;
  engine::Node& root = engine::the<engine::Scenes>().make("MainUIRoot");
  engine::Panel* panel;
};
