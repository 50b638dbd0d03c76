/*
 * Measures windows and ready-made widgets through the calls that the client itself uses: a
 * notification opens and closes a window, and UICreate makes sprites, buttons and check boxes. The
 * atlas, font, scene, command and window name are set up first, since everything after works with
 * them. Each part then runs on the same scene, and the sprites are ended before the idle frames
 * are measured.
 */
#include "bench/bench.h"
#include "core/application/game_manager.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "engine/assets/fixed_font.h"
#include "engine/clock.h"
#include "engine/loop/main_loop.h"
#include "engine/scenes/scenes.h"
#include "ui/buttons/check_box.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/ui_create.h"
#include "ui/windows/menu_open_command.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"
#include "ui/windows/window.h"

using namespace client;

namespace {

// Runs one frame with a fixed step, so the figures do not depend on real time passing between
// frames.
void frame() {
  the<Clock>().advance(0.034);
  the<MainLoop>().frame();
}

const Bench widgets{"widgets and windows", [] {
                      Services services;
                      the<Clock>().hold();
                      Atlas atlas;
                      for (const char* name : {"ui_common_black_bg", "ui_common_control_016", "ui_common_control_017",
                                               "ui_common_control_018", "ui_common_control_045", "icon"}) {
                        atlas.set(name, {.width = 40, .height = 40});
                      }
                      FixedFont font;
                      // The settings hold the addresses of these two locals. They are set before
                      // the first widget is made.
                      the<MyUISettings>().commonAtlas = &atlas;
                      the<MyUISettings>().HeitiFont = &font;
                      Node& root = the<Scenes>().make("MainUIRoot");
                      root.add<Panel>();
                      Node& windows = root.addChild("window");
                      // Called for its effect alone; the result is not used.
                      GameManager::Instance();
                      // The hook is put in place before the facade is reset below, so that
                      // MENU_OPEN has its command by the time the first notification is sent.
                      the<AppFacade>().registerCommands = [](AppFacade& facade) {
                        facade.RegisterCommand<MenuOpenCommand>(NotiConst::MENU_OPEN);
                      };
                      AppFacade::Instance().reset();
                      // The name must match the one in the WinParam below.
                      ModuleConfig::getInstance().addWindow<Window>("bag");

                      constexpr int rounds = 1000;
                      // The same notification every time: ACTION_AUTO leaves it to the window's
                      // state whether this opens or closes it.
                      auto toggle = [] {
                        AppFacade::Instance().SendNotification(
                            NotiConst::MENU_OPEN, std::make_shared<WinParam>("bag", 1, WinParam::ACTION_AUTO));
                        frame();
                      };
                      report("open and close a window, with two frames",
                             nanoseconds(rounds,
                                         [&] {
                                           // 2,000 toggles for a count of 1,000, so one unit is an
                                           // opening and a closing with a frame after each. The
                                           // even number also leaves the window as it was before
                                           // the run.
                                           for (int i = 0; i < 2 * rounds; ++i) toggle();
                                         }) /
                                 1000,
                             "us");
                      // A count instead of a time: the children that the window node has after all
                      // those toggles.
                      report("panels that it needed", double(windows.children().size()), "");

                      constexpr int sprites = 10000;
                      Node& icons = root.addChild("icons");
                      // Made inactive before it gets its first sprite, so all of them are made
                      // under an inactive parent.
                      icons.setActive(false);
                      report("createUISprite", nanoseconds(
                                                   sprites,
                                                   [&] {
                                                     // The first function prepares a run and the second
                                                     // is the one measured, so ending the 10,000 sprites
                                                     // of the run before is not counted. Taking them from
                                                     // the back spares the list from moving the rest. The
                                                     // loop ends only because destroyNow takes the child
                                                     // out of the list at once.
                                                     while (!icons.children().empty())
                                                       icons.children().back()->destroyNow();
                                                     frame();
                                                   },
                                                   [&] {
                                                     for (int i = 0; i < sprites; ++i)
                                                       UICreate::createUISprite(icons, "icon", 0, 0);
                                                   }));
                      // Ended here, so that these sprites have no part in the idle frames below.
                      icons.destroyNow();

                      constexpr int idle = 3000, frames = 100;
                      // Each round makes a button and a check box: 1,500 pairs, 3,000 in all.
                      for (int i = 0; i < idle / 2; ++i) {
                        UICreate::createButton(root, "OK", 0, 0, 100, 40, 20);
                        UICreate::createCheckBox(root, "sound", 0, 0);
                      }
                      // Two frames go by unmeasured, so that the work on new widgets is not taken
                      // for idle cost.
                      frame();
                      frame();
                      report("frame with 3,000 idle buttons and check boxes",
                             nanoseconds(frames,
                                         [&] {
                                           for (int i = 0; i < frames; ++i) frame();
                                         }) /
                                 1000,
                             "us");
                    }};

}  // namespace
