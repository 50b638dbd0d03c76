#include <fmt/format.h>
#include <gtest/gtest.h>

#include <asio/ip/tcp.hpp>
#include <thread>

#include "core/application/game_manager.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "engine/function.h"
#include "engine/log.h"
#include "net/debug_config.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "sample/servers/game_server.h"
#include "tests/stepping.h"

using namespace client;
using namespace std::chrono_literals;
using Frame = GameServer;

namespace {

class ConnectionsTest : public testing::Test {
 protected:
  ConnectionsTest() {
    auto& scripts = GameManager::Instance();
    scripts.CallFunction = [this](const std::string& name, const Value::List& arguments) {
      trace += name.substr(name.find('.') + 1);
      for (auto& argument : arguments) trace += " " + argument.as<std::string>();
      trace += ";";
      return Value::List();
    };
    using OnSocket = CallbackFunction<void(int, Value, int)>;
    onSocket = std::make_shared<OnSocket>([this](int id, const Value& body, int error) {
      trace += fmt::format("{} {} {};", id, body.get<MessageBody>()->bytes, error);
    });
    scripts.GetLuaFunction = [this](const std::string& name) { return name == "Network.OnSocket" ? onSocket : nullptr; };
  }
  void connect(const std::string& name = {}) {
    manager.SendConnect("127.0.0.1", server.port(), name);
    for (auto end = std::chrono::steady_clock::now() + 10s; server.players() < manager.GetConnectionCount();) {
      ASSERT_LT(std::chrono::steady_clock::now(), end);
    }
  }
  std::string taken() { return std::exchange(trace, {}); }

  // Steps without letting time pass: what the other side sends needs a real moment.
  template <class Condition>
  testing::AssertionResult soon(Condition condition) {
    for (auto end = std::chrono::steady_clock::now() + 10s; !condition(); std::this_thread::yield()) {
      if (std::chrono::steady_clock::now() > end) return testing::AssertionFailure() << "never; trace: " << trace;
      manager.onFixedStep();
    }
    return testing::AssertionSuccess();
  }
  testing::AssertionResult hears(std::string what) {
    auto result = soon([&] { return trace.size() >= what.size(); });
    if (trace != what) result = testing::AssertionFailure() << "heard " << trace;
    trace.clear();
    return result;
  }
  std::vector<GameServer::Request> requests(size_t count) {
    std::vector<GameServer::Request> all;
    EXPECT_TRUE(soon([&] {
      for (auto& request : server.takeRequests()) all.push_back(request);
      return all.size() >= count;
    }));
    return all;
  }

  std::string trace;
  std::shared_ptr<Function> onSocket;
  Stepped stepped;
  GameServer server;
  NetworkManager& manager = NetworkManager::Instance();
};

TEST_F(ConnectionsTest, CarryRequestsInNumberedFrames) {
  connect();
  EXPECT_EQ(taken(), "") << "told in the next step";
  EXPECT_TRUE(hears("OnConnect MainConnection;"));
  manager.SendSocket(10600107);
  manager.SendSocket(10600101, MessageBody{"body"});
  EXPECT_EQ(requests(2), (std::vector<GameServer::Request>{{0, 10600107, ""}, {1, 10600101, "body"}}));
  connect();
  manager.SendSocket(5, MessageBody());
  EXPECT_EQ(requests(1), (std::vector<GameServer::Request>{{0, 5, ""}}));
}

TEST_F(ConnectionsTest, TakePacketsToTheirHandlerAndOthersToTheScripts) {
  auto& handlers = the<MsgUtil>();
  int handled = 0;
  handlers.addEventListener("7", [](auto&) { FAIL() << "replaced"; });
  handlers.addEventListener("7", [&](const ByteCode& packet) {
    trace += fmt::format("handler {} {};", packet.getBody(), packet.getErrorCode());
    if (++handled == 1) return;
    EXPECT_TRUE(the<MsgUtil>().removeEventListener("7"));
    throw std::runtime_error("no such hero");
  });
  handlers.addEventListener("Chat", [&](auto&) { trace += "chat is there;"; });
  connect("Chat");
  EXPECT_TRUE(hears("OnConnect Chat;chat is there;"));
  server.sendToAll(Frame::frame(7, 0, "a") + Frame::frame(8, 0, "b"));
  EXPECT_TRUE(hears("handler a 0;8 b 0;"));
  server.sendToAll(Frame::frame(7, 0, "a") + Frame::frame(7, 0, "c"));
  EXPECT_TRUE(hears("handler a 0;7 c 0;"));
  EXPECT_TRUE(the<Log>().has("Packet 7: no such hero"));
  EXPECT_FALSE(handlers.removeEventListener("7"));
  handlers.addEventListener("7", [&](auto&) { trace += "handler;"; });
  server.sendToAll(Frame::frame(7, -1101, "d"));
  EXPECT_TRUE(hears("handler;7 d -1101;"));

  std::exchange(onSocket, nullptr)->end();  // the scripts restart without it
  handlers.removeAllEventListener();
  server.sendToAll(Frame::frame(7));
  EXPECT_TRUE(soon([] { return the<ScriptLog>().has("获取Network.OnSocket函数失败"); }));
}

TEST_F(ConnectionsTest, HandleThirtyPacketsInAStep) {
  connect();
  std::string packets;
  for (int i = 0; i < 45; ++i) packets += Frame::frame(7);
  std::vector<int> inEachStep;
  int count = 0;
  the<MsgUtil>().addEventListener("7", [&](auto&) { ++count; });
  server.sendToAll(packets);
  EXPECT_TRUE(soon([&] {
    if (int its = std::exchange(count, 0)) inEachStep.push_back(its);
    return inEachStep.size() == 2;
  }));
  EXPECT_EQ(inEachStep, (std::vector{30, 15}));
}

}  // namespace
