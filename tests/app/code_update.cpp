#include <gtest/gtest.h>

#include "app/updates/dll_update.h"
#include "engine/loop/engine_classes.h"
#include "engine/scenes/scenes.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/touches/event_listener.h"
#include "packing/package_store.h"
#include "sample/servers/resource_server.h"
#include "tests/resources/updating_client.h"
#include "tests/temporary_folder.h"

using namespace client;
using enum ServerFault;

namespace {

struct CodeUpdates : testing::Test {
  CodeUpdates() {
    PackageStore store(folder / "client/installed/vhResources");
    store.add("ui/prefab/loadingwindow",
              {{"loadingwindow.prefab",
                R"({"name": "loading", "children": [{"name": "bottomLabel", "components": [{"class": "Label"}]}]})"}});
    store.add("ui/prefab/tips/tipswindow", {{"tipswindow.prefab", R"({"name": "tips", "children": [
      {"name": "Window02", "children": [
        {"name": "Content", "children": [{"name": "CenterContentLblCenter", "components": [{"class": "Label"}]}]},
        {"name": "Grid", "children": [{"name": "btnOk"}, {"name": "btnNo"}]}]}]})"}});
    writeFile(served + "work.qorbin", "the new package");
  }
  // Runs the update to its end, and says whether the installed package is the newest.
  bool update(int installed, int onServer, std::function<void(UpdatingClient&)> play = {}) {
    writeFile(folder / "client/installed/version", fmt::format("1\n1\n{}", installed));
    writeFile(served + "version_android.txt", fmt::format("1\n1\n{}", onServer));
    UpdatingClient client(folder / "client", server.url());
    addEngineClasses();
    std::optional<bool> loadInlay;
    the<Scenes>().make("update").add<DLLUpdate>().finishUpdateCallback = [&](bool inlay) { loadInlay = inlay; };
    if (play) play(client);
    client.until([&] { return loadInlay.has_value(); });
    passFrames();
    EXPECT_FALSE(the<Scenes>().find("loading") || the<Scenes>().find("tips"));
    return *loadInlay;
  }
  // Waits for a question and presses its first button.
  static void answer(UpdatingClient& client, const std::string& question) {
    const std::string window = "tips/Window02/";
    client.until([&] { return the<Scenes>().find(window + "Grid/btnOk"); });
    EXPECT_EQ(the<Scenes>().find(window + "Content/CenterContentLblCenter")->get<Label>()->text(),
              "[435569]" + question + "[-]");
    the<Scenes>().find(window + "Grid/btnOk")->get<EventListener>()->onClick();
  }
  std::vector<std::string> fetched() {
    std::vector<std::string> packages;
    for (auto& request : server.requests()) {
      if (request.starts_with("/vhResources/work")) packages.push_back(request);
    }
    return packages;
  }

  TemporaryFolder folder;
  const std::string served = folder / "server/vhResources/", stored = folder / "client/downloaded/work.qorbin";
  ResourceServer server{folder / "server"};
};

TEST_F(CodeUpdates, FetchWhatIsNewerThanAllThatWeHave) {
  EXPECT_TRUE(update(5, 5));
  EXPECT_TRUE(fetched().empty());
  EXPECT_FALSE(update(5, 7));
  EXPECT_EQ(readFile(stored), "the new package");
  EXPECT_FALSE(update(5, 7));
  EXPECT_TRUE(update(8, 7));
  EXPECT_EQ(fetched().size(), 1u);

  std::filesystem::remove(stored);
  update(5, 7, [&](UpdatingClient& client) {
    server.misbehave("/vhResources/work.qorbin", {webPage});
    answer(client, "您的网络不给力，请检查网络后继续更新游戏");
  });
  EXPECT_EQ(readFile(stored), "the new package") << "what was deleted comes anew, and no web page in its place";
}

TEST_F(CodeUpdates, GoOnOnlyWithAPartOfTheSameVersion) {
  writeFile(stored, "the old package");
  auto breakOff = [&](UpdatingClient& client) {
    server.misbehave("/vhResources/work.qorbin", {cut, notFound, notFound, notFound});
    client.until([&] { return the<Scenes>().find("tips"); });
    EXPECT_EQ(readFile(stored), "the old package");
  };
  update(5, 7, [&](UpdatingClient& client) {
    server.misbehave("/vhResources/version_android.txt", {notFound, notFound, webPage, notFound});
    answer(client, "服务器版本信息获取失败，请检查网络后再试!");
    breakOff(client);
    answer(client, "您的网络不给力，请检查网络后继续更新游戏");
  });
  EXPECT_EQ(fetched().back(), "/vhResources/work.qorbin bytes=7-");
  EXPECT_EQ(readFile(stored), "the new package");
  writeFile(folder / "client/temporary/work.qorbin", "part of it");
  update(5, 8);
  EXPECT_EQ(fetched().back(), "/vhResources/work.qorbin");
}

}  // namespace
