#pragma once
#include "core/application/game_manager.h"
#include "core/hub/app_facade.h"
#include "engine/assets/fixed_font.h"
#include "tests/asked_sounds.h"
#include "tests/ui_stage.h"
#include "ui/skin/my_ui_settings.h"

// A user interface where the widgets of the kit find all that they need.
struct KitStage : UiStage {
  KitStage() {
    for (const char* name :
         {"ui_common_button_001_n", "ui_common_button_001_p", "ui_common_black_bg", "ui_common_control_016",
          "ui_common_control_017", "ui_common_control_018", "ui_common_control_045", "ui_common_tipsIcon_01"}) {
      atlas.set(name, {.width = 20, .height = 20});
    }
    atlas.set("ui_common_progress_003_f", {.width = 25, .height = 21});
    atlas.set("ui_common_control_013", {.width = 20, .height = 20, .left = 5});
    settings.commonAtlas = &atlas;
    settings.HeitiFont = &font;
    listSounds({"ui_btn_1", "ui_label_1"});
    engine::the<client::AppFacade>().tellScripts = [this](std::string_view name, const engine::Value&,
                                                          const engine::Value&,
                                                          const engine::Value&) { told += std::string(name) + " "; };
    client::GameManager::Instance();
  }
  ~KitStage() {  // the services end later, and not in silence
    engine::the<client::AppFacade>().tellScripts = nullptr;
  }
  void tap(engine::Node& node) {
    EXPECT_TRUE(engine::the<engine::Hand>().tap(node)) << node.name;
    passFrames(3);
  }

  engine::FixedFont font;
  client::MyUISettings& settings = engine::the<client::MyUISettings>();
  engine::Node& windows = root.addChild("window");
  std::string told;  // notifications
};
