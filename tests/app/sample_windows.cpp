/*
 * Opens, taps and closes a window of the sample's scripts a hundred times and checks that nodes
 * and packages stop growing. The content is packed and the classes, commands and phone are set up
 * before the game manager starts the scripts; each round then clears the script log, so its counts
 * belong to that round alone.
 */
#include <gtest/gtest.h>

#include "app/commands.h"
#include "app/script_classes.h"
#include "core/application/game_manager.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/template_asset.h"
#include "engine/script/script_log.h"
#include "engine/urls/url_transport.h"
#include "packing/content_packer.h"
#include "program/stand_in_phone.h"
#include "resources/resource_manager.h"
#include "sample_folder.h"
#include "tests/answer_from_disk.h"
#include "tests/run_script.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "tests/ui/count_nodes.h"
#include "ui/skin/my_ui_settings.h"

using namespace client;

namespace {

// A tour opens a window of the scripts by notification, taps all that is in it and closes it again.
TEST(SampleWindows, AnswerTapsAndLeaveNothingBehind) {
  Stepped stepped;
  TemporaryFolder folder;
  the<Application>().packageStore = folder.path();
  the<Application>().dataFolder = sampleFolder;
  the<Assets>().inBackground = false;
  the<UrlTransport>().script = answerFromDisk;
  packContent(sampleFolder / "content", folder / "vhResources");
  listScriptClasses();
  listCommands();
  StandInPhone::connect();  // has the hand that taps
  the<MyUISettings>().LoadCommonRes();
  // The cast is to a reference, so a wrong kind of asset throws instead of giving null.
  dynamic_cast<TemplateAsset&>(*the<Assets>().builtIn().load("MainUIRoot")).nodes.make();
  GameManager::Instance().Init();
  passFrames(3);
  size_t nodes = 0, packages = 0;
  for (int round = 1; round <= 100; ++round) {
    the<ScriptLog>().clear();
    runScript("require('Routine').start(Tour)");
    // Sixty frames of 0.034 give each tour about two seconds.
    passFrames(60, 0.034);
    for (const char* part : {"sort", "sound", "pets", "picture", "search", "more"}) {
      ASSERT_EQ(the<ScriptLog>().count(std::string("Tap(") + part), 1u) << round;
    }
    ASSERT_EQ(the<ScriptLog>().count("GCloseLuaWindow"), 2u);
    // Counted after the second round, so what the first rounds make once and keep is no leak;
    // rounds 3 to 100 must add nothing.
    if (round == 2) nodes = allNodes(), packages = the<Assets>().packages().size();
  }
  EXPECT_EQ(allNodes(), nodes);
  EXPECT_EQ(the<Assets>().packages().size(), packages);
  for (auto& line : the<Log>().lines()) EXPECT_EQ(line.level, LogLevel::info) << line.text;
}

}  // namespace
