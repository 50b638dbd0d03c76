/*
 * Measures two features in a game connected to a GameServer: sending a request by notification,
 * and showing the traffic in a window. The setup builds the main UI and enters the world first,
 * since the requests need a connection. The requests are measured before the traffic log, which
 * leaves its window open and isDebug switched on.
 */
#include <filesystem>
#include <stdexcept>

#include "bench/bench.h"
#include "bench/stay.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/scenes/node_template.h"
#include "engine/scenes/scenes.h"
#include "engine/values/json.h"
#include "features/console/traffic_log.h"
#include "features/requests.h"
#include "messages/core/chat_and_bag.h"
#include "net/debug_config.h"
#include "tests/stepping.h"
#include "ui/lists/tabbed_pane.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/windows/module_config.h"

namespace {
using namespace client;

void measureRequests() {
  constexpr int count = 500;
  auto timeOf = [](auto send) {
    // Frames pass before each round, outside the measured time, so that the 500 sends of one round
    // don't pile up on the next.
    return nanoseconds(
        count, [] { passFrames(); },
        [&] {
          for (int i = 0; i < count; ++i) send();
        });
  };
  compare("a notification to its request on the socket",
          timeOf([] { AppFacade::Instance().SendNotification("sFubenMopup", 5); }), "sent directly",
          timeOf([] { sendRequest(Proto11401202{.script_sort = 5}); }));
  if (NetworkManager::Instance().GetConnectionCount() != 1) throw std::logic_error("the requests go nowhere");
}

void measureTrafficLog() {
  openWindow("test", 0);
  passFrames(30);
  the<ModuleConfig>().getModule("test")->node().getBelow<TabbedPane>().front()->setSelectedIndex(0);
  passFrames(30);
  auto step = [] {
    for (int i = 0; i < 30; ++i) sendRequest(Proto11401202{.script_sort = 5});
    passFrames();
  };
  // This must run before isDebug is set, as it is the figure for the log switched off. The count
  // of 1000 only turns nanoseconds into microseconds; a step is still one with 30 packets.
  const double without = nanoseconds(1000, step);
  the<DebugConfig>().isDebug = true;
  for (int i = 0; i < 20; ++i) step();  // until it is full
  compare("a frame with 30 packets in the open traffic log", nanoseconds(1000, step), "switched off", without, "µs");
  report("its text", double(the<TrafficLog>().text().size()), "characters");
}

const Bench features{"features", [] {
                       TemporaryFolder folder;
                       GameServer server;
                       Stepped stepped;
                       the<Log>().enabled = false;  // most of a game is missing
                       // copy makes the last folder of its target but not the parents, so content
                       // has to exist.
                       std::filesystem::create_directories(folder / "content");
                       std::filesystem::copy("sample/content/UI", folder / "content/UI",
                                             std::filesystem::copy_options::recursive);
                       startGameOn(sample::openField(30), folder);
                       NodeTemplate::from(Json::parse(readFile("sample/built-in/MainUIRoot.prefab"))).make();
                       the<MyUISettings>().LoadCommonRes();
                       enterWorldOf(server);
                       measureRequests();
                       measureTrafficLog();
                     }};

}  // namespace
