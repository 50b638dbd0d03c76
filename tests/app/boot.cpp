/*
 * Takes the client from its boot component to the hand-over, and with local servers on through the
 * sample's story. The first tests feed InitBehaviourScript its events by hand; the later ones call
 * startClient and wait with passUntil for a log line, a visit or the end of the application.
 * Settings and logs are services reached through the<...>(), so each run makes its Stepped before
 * it touches them, and sets the server addresses before the client starts.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "app/boot/init_behaviour_script.h"
#include "app/boot/server_groups.h"
#include "app/boot/start_client.h"
#include "app/phone/upload_form.h"
#include "core/environment/runtime_environment.h"
#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "net/disconnect_code.h"
#include "program/installation.h"
#include "program/settings.h"
#include "program/stand_in_phone.h"
#include "sample/packages/map_file.h"
#include "sample/servers/sample_servers.h"
#include "sample_folder.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "waiting.h"

using namespace client;

namespace {

// Reads the log, where each hand-over leaves one line. A count instead of a yes or no also shows a
// second hand-over.
int handOvers() { return int(the<Log>().count("渠道资源地址:")); }

// The events of a start: (f)irst frame, (c)hannel file, (r)esource paths, the phone (h)ost's answer. In whatever order
// they come, the hand-over follows the last one that it needs.
TEST(Boot, HandsOverOnceWhenAllIsKnown) {
  struct Case {
    const char* what;
    Platform platform;
    bool checkVersion;
    int market;  // in the settings
    const char* channelFile;
    std::string needed;
    const char* resources;  // where they are in the end
  };
  // Each row is a market, a suffix and perhaps a version. For market 3 and version 1.0.2, "abc"
  // and "def" add up to "_abc_def"; the 0 adds nothing, and the row for 1.0.1 does not apply.
  const std::string paths = "3,abc\r\n3,0\r\n4,xyz\r\n3,def,1.0.2\r\n3,old,1.0.1\r\n";
  const std::string root = "http://server/vhResources";
  using enum Platform;
  // The host's answer is needed in just one case: neither the settings (-1) nor the channel file
  // ("true Tolvan") gives a market. Without a check of versions the resource paths are not waited
  // for, and the address stays at its root.
  for (auto& [what, platform, checkVersion, market, channelFile, needed, resources] : std::vector<Case>{
           {"market in the channel file", android, true, -1, "false NoSDK 3d 3\r\n", "cfr", "_abc_def"},
           {"market from the host", android, true, -1, "true Tolvan", "cfhr", "_abc_def"},
           {"market in the settings", android, true, 4, "true tolvan", "cfr", "_xyz"},
           {"unreadable channel file", ios, true, 3, "<html>", "cfr", "_abc_def"},
           {"no host to ask", ios, true, 3, "true tolvan", "cfr", "_abc_def"},
           {"no check of versions", android, false, -1, "true nosdk 3d 3", "cf", ""},
           {"desktop", desktop, true, 3, "", "fr", "_abc_def"},
       }) {
    // The letters must start in ascending order, because next_permutation stops after the last
    // arrangement: "cfhr" gives all 24 orders, "cfh" 6 and "fr" 2.
    std::string order = platform == desktop ? "fr" : checkVersion ? "cfhr" : "cfh";
    do {
      SCOPED_TRACE(std::string(what) + ": " + order);
      Stepped stepped;
      // Accepts whatever the client asks of the host without replying, so that the market arrives
      // with the event h and at no other time.
      the<PhoneHost>().answer = [](auto&...) { return true; };
      the<Application>().platform = platform;
      the<Application>().version = "1.0.2";
      auto& environment = the<RuntimeEnvironment>();
      environment.checkVersion = checkVersion;
      environment.market = market;
      environment.resServerUrl = "server";
      // The Ref turns false once the boot object is gone. The hand-over removes that object, so
      // events left in the order have no receiver and the loop stops.
      Ref boot = &the<Scenes>().make("boot").add<InitBehaviourScript>();
      std::string missing = needed;
      for (char event : order) {
        if (!boot) break;
        const std::string file = channelFile;
        if (event == 'f') the<Scenes>().startNew();
        if (event == 'c') boot->channelFileCame(&file);
        if (event == 'r') boot->resourcePathsCame(paths);
        if (event == 'h') boot->ReceiveChannelID(fmt::format("channel {}", market < 0 ? 3 : market));
        std::erase(missing, event);
        // Compares a count with 0 or 1. With "cfr" needed and the order "chfr", it is 0 after c, h
        // and f and 1 after r.
        ASSERT_EQ(handOvers(), missing.empty()) << event;
      }
      EXPECT_FALSE(boot);
      EXPECT_EQ(environment.resServerUrl, root + resources);
    } while (std::next_permutation(order.begin(), order.end()));
  }
}

TEST(Boot, AsksForTheResourcePathsUntilItGetsThem) {
  TemporaryFolder folder;
  engine::writeFile(folder / "vhResources/res_path.txt", "1,0");
  ResourceServer server(folder.path());
  // The first request finds nothing and the second gets a web page; from the third on the real
  // file comes. The waits between them must add up to 13 seconds of stepped time or more.
  server.misbehave("/vhResources/res_path.txt", {ServerFault::notFound, ServerFault::webPage});
  Stepped stepped;
  the<Application>().platform = Platform::desktop;
  the<RuntimeEnvironment>().checkVersion = true;
  the<RuntimeEnvironment>().resServerUrl = server.url();
  auto& boot = the<Scenes>().make().add<InitBehaviourScript>();
  EXPECT_TRUE(the<Log>().has("\"market\" is missing in the settings"));
  boot.ReceiveChannelID("channel 1");
  double start = the<Clock>().seconds();
  passUntil(handOvers);
  EXPECT_GE(the<Clock>().seconds() - start, 13) << "not at once";
}

TEST(Boot, TakesServersFromItsGroupAndTheHost) {
  Stepped stepped;
  auto& groups = the<ServerGroups>();
  // The center's address comes from the chosen group, but the resources come from the second host
  // of 内网 and not from "cdn-center".
  groups.centerServerType = ServerType::外网正式;
  groups.hosts[size_t(ServerType::外网正式)] = {"center", "cdn-center"};
  groups.hosts[size_t(ServerType::内网)] = {"10.0.0.1:81", "https://10.0.0.1:82"};
  auto& boot = the<Scenes>().make().add<InitBehaviourScript>();
  auto& environment = the<RuntimeEnvironment>();
  auto servers = [&] { return environment.centerServerUrl + " " + environment.resServerUrl; };
  EXPECT_EQ(servers(), "center https://10.0.0.1:82/vhResources");
  // The rows build on each other, as a refused text leaves both addresses as they were. "a,b" sets
  // both, and a lone address sets just the center. "d,user@e" is refused as a whole, although its
  // first half would do.
  for (auto [told, expected] : {std::pair("a,b", "a http://b/vhResources"),
                                {"https://c:443", "https://c:443 http://b/vhResources"},
                                {"d,user@e", "https://c:443 http://b/vhResources"},
                                {"d/path?", "https://c:443 http://b/vhResources"},
                                {"", "https://c:443 http://b/vhResources"}}) {
    boot.SetServerUrlType(told);
    EXPECT_EQ(servers(), expected) << told;
  }
  boot.SetServerUrlType(std::string(30'000, 'a'));
  EXPECT_EQ(environment.centerServerUrl, "https://c:443");
}

TEST(Boot, GoesOnWaitingAfterAnEarlyAnswerWithoutAMarket) {
  Stepped stepped;
  the<PhoneHost>().answer = [](auto&...) { return true; };
  the<RuntimeEnvironment>().checkVersion = true;
  auto& boot = the<Scenes>().make().add<InitBehaviourScript>();
  const std::string file = "true tolvan";
  the<Scenes>().startNew();
  boot.channelFileCame(&file);
  // An answer without a market must not count as the host's last word. The resource paths that
  // come next are kept until "channel 3" tells which of them apply.
  boot.ReceiveChannelID("channel");
  boot.resourcePathsCame("3,abc");
  EXPECT_EQ(handOvers(), 0);
  boot.ReceiveChannelID("channel 3");
  EXPECT_EQ(handOvers(), 1);
}

// The sample's client without a check of versions. The center server names one game server.
struct SampleStart {
  // The member center is built before this body runs, so its address is known by the time the
  // client starts. It lives as long as this object and can answer throughout the test.
  SampleStart(const std::filesystem::path& folder, int gameServer) {
    install(sampleFolder, folder);
    StandInPhone::connect();
    center.listGameServers(
        fmt::format(R"([{{"name": "Sea", "flag": "s", "address": "127.0.0.1", "port": {}}}])", gameServer));
    the<RuntimeEnvironment>().centerServerUrl = center.address();
    startClient();
  }
  CenterServer center{"salt"};
};

// The order in which lines with these beginnings appeared in the scripts' log.
void expectStory(std::vector<std::string> story) {
  // Lines in between are passed over, and one line meets at most one entry. A story that names
  // "You are in the Quarry" twice therefore needs two such lines.
  size_t next = 0;
  for (auto& line : the<ScriptLog>().lines()) {
    if (next < story.size() && line.text.starts_with(story[next])) ++next;
  }
  EXPECT_EQ(next, story.size()) << "missing: " << story[std::min(next, story.size() - 1)];
}

// Game time runs far faster here than on a phone. The server catches up after each frame, or it would seem dead.
void playToTheEnd(GameServer& server) {
  while (!the<Application>().quitting) {
    const size_t told = the<ScriptLog>().lines().size();  // the time limit is for each line of the story
    passUntil([&] {
      server.visits();
      return the<Application>().quitting || the<ScriptLog>().lines().size() != told;
    });
  }
}

TEST(Boot, LeadsThroughTheSamplesStory) {
  TemporaryFolder folder;
  // Both runs share the folder, so the second finds the packages that the first one fetched and
  // must not ask for lua/game.ab again.
  for (bool first : {true, false}) {
    Stepped stepped;
    applySettings(sampleFolder / "settings.txt");
    install(sampleFolder, folder.path());
    // Comes after applySettings, so that the servers get the salt in force once the settings are
    // applied. The addresses below are also set after it, or the settings could replace them.
    SampleServers servers(sampleFolder, folder.path(), the<SigningSalt>().text);
    auto& environment = the<RuntimeEnvironment>();
    environment.centerServerUrl = servers.center();
    environment.resServerUrl = servers.resources();
    StandInPhone::connect();
    startClient();
    playToTheEnd(servers.game());
    EXPECT_EQ(the<Application>().exitCode, 0);
    EXPECT_EQ(the<Log>().has("NeedAddTicks:lua/game.ab"), first) << "the second run starts from what the first one got";
    expectStory({"Main()", "Game.ToLogin(second release)", "You choose the server Sea of Stars", "You are Wanderer",
                 "You are in the Meadow", "你好,小明!", "Shepherd: ", "Wanderer is in the saddle", "Wanderer dismounts",
                 "You cast Whirlwind", "Wanderer hits Wolf for 45: it falls", "You pick up: Wolf pelt (3)",
                 "You are in the Quarry", "Miner: ", "You are in the Old Mine", "The dungeon is cleared",
                 "You are in the Quarry", "You hear a voice of 1 s", "Game.OnDestroy()"});
    for (auto* log : {&the<Log>(), static_cast<Log*>(&the<ScriptLog>())}) {
      for (auto& line : log->lines()) {  // asking for a voice is always logged as an error
        EXPECT_TRUE(line.level != LogLevel::error || line.text.starts_with(" GetVoice")) << line.text;
      }
    }
  }
}

TEST(Boot, EndsAsAFailureWhereAStepOfTheStoryFails) {
  TemporaryFolder folder, other;
  // Only the server reads this copy; the client is installed from the unchanged sample. The wall
  // at the seventh place of the row makes the server refuse a way that the client takes for open.
  std::filesystem::copy(sampleFolder / "content", other.path(), std::filesystem::copy_options::recursive);
  sample::MapPicture walled(12, "......#.........");  // where the client's map has none
  writeFile(other / "Mpt/meadow.mpt", sample::mapFile(walled));
  Stepped stepped;
  GameServer server;
  server.openWorld(other.path());
  SampleStart start(folder.path(), server.port());
  playToTheEnd(server);
  expectStory(
      {"You set off for the wolves", "The server refuses: 50400109 with the error -1101", "The story breaks off"});
  EXPECT_EQ(the<Application>().exitCode, 1);
}

TEST(Boot, EndsWhereTheGameServerSaysNo) {
  TemporaryFolder folder;
  for (auto& [answer, line] : {std::pair(GameServer::frame(50700101, -5), "the server wants it so (-5)"),
                               {GameServer::frame(50600101, DisconnectCode::banned), "the account is banned"},
                               {std::string("HTTP/1.1 400 Bad Request"), "Connection reset by peer"}}) {
    SCOPED_TRACE(line);
    Stepped stepped;
    GameServer server;
    // A deaf server gives no answers of its own, so the client reacts to nothing but the bytes
    // sent below. They go out after the first visit, since before that nobody is connected to
    // receive them.
    server.misbehave(GameServerFault::deaf);
    SampleStart start(folder.path(), server.port());
    passUntil([&] { return server.visits() > 0; });
    server.sendToAll(answer);
    passUntil([] { return the<Application>().quitting; });
    EXPECT_EQ(the<Log>().count(line), 1u);
    EXPECT_FALSE(the<ScriptLog>().has("You are"));
    EXPECT_EQ(the<Application>().exitCode, 1);
  }
}

TEST(Boot, GoesOnTryingWhereNoGameServerIs) {
  TemporaryFolder folder;
  Stepped stepped;
  // The temporary server picks a port and is gone at the end of this statement, which leaves the
  // port without a listener. More than one failed attempt shows that the client tries again, and
  // then a server opens on that same port.
  const int port = GameServer().port();
  SampleStart start(folder.path(), port);
  passUntil([] { return the<Log>().count("can't connect to 127.0.0.1") > 1; });
  GameServer server(port);
  passUntil([] { return the<ScriptLog>().has("You are Wanderer"); });
}

}  // namespace
