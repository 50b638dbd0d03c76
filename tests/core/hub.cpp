/*
 * Checks the path of a notification through AppFacade: from commands to mediators to the scripts,
 * and what happens when these are replaced or removed on the way. Commands, mediators, the proxy
 * and the script hook all append to one string, so a single comparison covers who was called, with
 * which body and in which order. The last test turns to managers, which are components on a node
 * that survives a change of scene.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

#include "core/hub/app_facade.h"
#include "engine/scenes/scenes.h"
#include "tests/stepping.h"

using namespace client;

namespace {

// Global because the hub creates the commands itself and a proxy still writes here from its
// destructor, where neither could reach the fixture.
std::string trace;
std::string taken() { return std::exchange(trace, {}); }
void note(std::string_view who, const Notification& notification) {
  trace += fmt::format("{}({}) ", who, notification.body.as<std::string>());
}

struct WalkProxy : Proxy {
  static constexpr auto NAME = "WalkProxy";
  WalkProxy() : Proxy(NAME) {}
  ~WalkProxy() { trace += "-proxy "; }
  void walk(const Notification& notification) {
    // The running proxy is replaced by this call, yet the next lines still use its members; the
    // hub must therefore keep the old object until the frame is over.
    AppFacade::Instance().RegisterProxy(std::make_unique<WalkProxy>());  // takes its own place
    trace += name + " ";
    SendNotification("arrived", notification.body);
  }
};

struct WalkCommand : Notifier {
  void Execute(const Notification& notification) {
    note("walk", notification);
    // There may be no proxy, as in the first test; the command then ends with its note.
    if (auto* proxy = AppFacade::Instance().RetrieveProxy<WalkProxy>()) proxy->walk(notification);
  }
};
struct LeaveCommand {
  void Execute(const Notification& notification) {
    note("leave", notification);
    auto& facade = AppFacade::Instance();
    // Commands are set up again after the reset, since "walk" below still finds its command, while
    // proxies and mediators stay registered.
    facade.reset();
    facade.RemoveMediator("window");
    AppFacade::Instance().SendNotification("walk", 2);
  }
};
struct FailingCommand {
  void Execute(const Notification&) { throw std::runtime_error("no"); }
};

struct Window : Mediator {
  explicit Window(std::string name, std::vector<std::string> interests)
      : Mediator(std::move(name)), interests(std::move(interests)) {}
  std::vector<std::string> ListNotificationInterests() const override { return interests; }
  void HandleNotification(const Notification& notification) override { note(name, notification); }
  std::vector<std::string> interests;
};

class HubTest : public testing::Test {
 protected:
  HubTest() {
    // The string outlives each fixture, so leftovers from an earlier test have to go first.
    trace.clear();
    the<AppFacade>().registerCommands = [](AppFacade& facade) {
      facade.registerMultiCommand<WalkCommand>({"walk", "run"});
      facade.RegisterCommand<LeaveCommand>("leave");
      facade.RegisterCommand<FailingCommand>("fail");
    };
    the<AppFacade>().tellScripts = [](std::string_view name, const Value& a, const Value& b, const Value& c) {
      trace += fmt::format("scripts:{}({}{}{}) ", name, a.as<std::string>(), b.as<std::string>(), c.as<std::string>());
    };
  }
  ~HubTest() { taken(); }
  Stepped stepped;
};

TEST_F(HubTest, TellsTheCommandThenTheMediatorsThenTheScripts) {
  auto& facade = AppFacade::Instance();
  facade.RegisterMediator(std::make_unique<Window>("window", std::vector<std::string>{"walk", "news"}));
  facade.RegisterMediator(std::make_unique<Window>("other", std::vector<std::string>{"walk"}));
  facade.SendNotification("walk", 1);
  EXPECT_EQ(taken(), "walk(1) window(1) other(1) scripts:walk(1) ");
  // Command and mediators see just the first body; the scripts get all three.
  facade.SendNotificationEx("walk", "a", "b", "c");
  EXPECT_EQ(taken(), "walk(a) window(a) other(a) scripts:walk(abc) ");
  // A notification that comes from the scripts is not handed back to them.
  facade.SendNotificationByLua("walk", "a");
  EXPECT_EQ(taken(), "walk(a) window(a) other(a) ");
  facade.SendNotification("nobody");
  EXPECT_EQ(taken(), "scripts:nobody() ");
  // The same name replaces the earlier window, which no longer hears "walk" because the new one
  // asks for "news" alone.
  facade.RegisterMediator(std::make_unique<Window>("window", std::vector<std::string>{"news"}));
  // Registering the command anew puts it behind "other": the order of registration decides, not
  // the kind of receiver.
  facade.RegisterCommand<WalkCommand>("walk");
  facade.SendNotification("walk");
  EXPECT_EQ(taken(), "other() walk() scripts:walk() ");
  // The exception reaches the sender and the scripts are not told any more.
  EXPECT_THROW(facade.SendNotification("fail"), std::runtime_error);
  EXPECT_EQ(taken(), "");
}

TEST_F(HubTest, EverythingMayLeaveWhileANotificationRuns) {
  auto& facade = AppFacade::Instance();
  facade.RegisterProxy(std::make_unique<WalkProxy>());
  facade.RegisterMediator(std::make_unique<Window>("window", std::vector<std::string>{"leave", "arrived"}));
  facade.RegisterMediator(std::make_unique<Window>("other", std::vector<std::string>{"leave", "arrived"}));
  facade.SendNotification("leave", 1);
  // The inner "walk" finishes before "leave" goes on to its mediators. By then "window" has been
  // removed and is skipped, though it was registered when "leave" was sent. The proxy's "arrived"
  // reaches "other" but not the scripts.
  EXPECT_EQ(taken(), "leave(1) walk(2) WalkProxy other(2) scripts:walk(2) other(1) scripts:leave(1) ");
  passFrames();
  EXPECT_EQ(taken(), "-proxy ") << "freed once nothing can run in it";
  EXPECT_NE(facade.RetrieveProxy<WalkProxy>(), nullptr);
}

TEST_F(HubTest, ManagersOutliveTheScenes) {
  struct Manager : Component {};
  // A node of this name already exists, and the manager has to settle on it instead of making a
  // second one.
  Node& found = the<Scenes>().make("GameManager");
  auto& facade = AppFacade::Instance();
  Manager& manager = facade.AddManager<Manager>();
  EXPECT_EQ(&facade.AddManager<Manager>(), &manager);
  the<Scenes>().leaveScene();
  passFrames();
  EXPECT_EQ(facade.GetManager<Manager>(), &manager);
  EXPECT_EQ(&manager.node(), &found);
  facade.RemoveManager<Manager>();
  EXPECT_EQ(facade.GetManager<Manager>(), nullptr);
}

}  // namespace
