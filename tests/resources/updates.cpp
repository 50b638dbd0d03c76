#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <map>

#include "core/environment/inlay_files.h"
#include "engine/gzip.h"
#include "engine/log.h"
#include "resources/updates/stored_files.h"
#include "resources/updates/version_manager.h"
#include "sample/packages/package_store.h"
#include "sample/packages/release.h"
#include "sample/servers/resource_server.h"
#include "temporary_folder.h"
#include "updating_client.h"

using namespace client;
namespace fs = std::filesystem;
using enum ServerFault;

namespace {

using Texts = std::vector<std::string>;
using Packages = std::map<std::string, std::string>;  // what is in them

const Packages first{{"lua/game", "1"},      {"lua/config", "1"},           {"ui/prefab/bag", "1"},
                     {"ui/font/plain", "1"}, {"artresources/scene/a", "1"}, {"artresources/scene/b", "1"}};
const Packages second{{"lua/game", "2"},      {"lua/config", "1"},           {"ui/prefab/bag", "2"},
                      {"ui/font/plain", "2"}, {"artresources/scene/a", "2"}, {"artresources/scene/b", "2"},
                      {"ui/prefab/new", "2"}};

// A client with its packages, and the folder of a server with newer ones.
struct Game {
  Game() {
    release = sample::Release(pack(client + "/installed/vhResources", first), 1);
    release.install();
  }
  void publish(int version, const Packages& packages) {
    release = sample::Release(pack(served, packages), version, release);
    release.publish();
  }
  static const std::string& pack(const std::string& root, const Packages& packages) {
    sample::PackageStore store(root);
    for (auto& [path, content] : packages) store.add(path, {{"asset.bytes", content}});
    return root;
  }
  void expectServersFiles() const {
    for (auto& entry : fs::recursive_directory_iterator(served)) {
      std::string package = entry.path().lexically_relative(served);
      if (!package.ends_with(".ab")) continue;
      EXPECT_EQ(readPackageFile(package), readFile(entry.path())) << package;
    }
  }

  TemporaryFolder folder;
  const std::string client = folder / "client", served = folder / "server/vhResources";
  sample::Release release;
};

struct Updates : testing::Test {
  Updates() { game.publish(2, second); }
  // The packages that were asked for since the last call.
  Texts fetched() {
    Texts packages;
    auto requests = server.requests();
    for (; seen < requests.size(); ++seen) {
      const std::string& path = requests[seen];
      if (path.ends_with(".ab")) packages.push_back(path.substr(std::string("/vhResources/").size()));
    }
    return packages;
  }

  Game game;
  ResourceServer server{game.folder / "server"};
  size_t seen = 0;
};

TEST_F(Updates, ComeBeforeTheLoginAndInTheBackground) {
  {
    UpdatingClient client(game.client, server.url());
    client.logIn();
    EXPECT_EQ(client.told, (Texts{"LoadingWindow opens", "GAME_DestroyAllWin", "Reload", "Game.ToLogin"}));
    client.finishBackground();
    EXPECT_EQ(fetched(), (Texts{"lua/game.ab", "ui/font/plain.ab", "ui/prefab/bag.ab", "ui/prefab/new.ab",
                                "artresources/scene/a.ab", "artresources/scene/b.ab"}));
    EXPECT_EQ(the<UpdateResourceBackground>().currentProgress(), 100);
    game.expectServersFiles();
  }
  UpdatingClient client(game.client, server.url());
  client.logIn();
  EXPECT_EQ(client.told, (Texts{"LoadingWindow opens", "LoadingWindow closes", "Game.ToLogin"}));
  EXPECT_EQ(fetched(), Texts());
  game.expectServersFiles();
}

// Runs an update in a process of its own, and kills that soon after a request. False when the update was over before.
bool killUpdate(const Game& game, size_t request) {
  pid_t process = fork();
  if (process == 0) {
    ResourceServer server(game.folder / "server");
    std::thread([&] {
      while (server.requests().size() < request) std::this_thread::yield();
      std::this_thread::sleep_for(std::chrono::microseconds(request * 7919 % 3000));
      raise(SIGKILL);
    }).detach();
    UpdatingClient client(game.client, server.url());
    client.logIn();
    client.finishBackground();
    _exit(0);
  }
  int state = 0;
  waitpid(process, &state, 0);
  return WIFSIGNALED(state);
}

TEST(KilledUpdate, GoesOnAtTheNextStart) {
  Game game;  // no server yet: a process with threads is not to be copied
  size_t request = 0;
  do {
    int version = int(++request) + 1;
    Packages packages = first;
    for (auto& [path, content] : packages) content = std::to_string(version);
    packages["lua/config"] = std::to_string(version / 2);
    game.publish(version, packages);
    if (!killUpdate(game, request)) break;

    ResourceServer server(game.folder / "server");
    UpdatingClient client(game.client, server.url());
    client.logIn();
    client.finishBackground();
    game.expectServersFiles();
  } while (!HasFailure());
  EXPECT_GE(request, 7);
}

}  // namespace
