/*
 * Checks that calls reach the host's answer function at once, while messages sent to the game wait
 * for the next frame.
 */
#include "engine/device/phone_host.h"

#include <gtest/gtest.h>

#include "engine/log.h"
#include "tests/stepping.h"

using namespace engine;

TEST(PhoneHost, CallsGoOutAndMessagesArriveBetweenFrames) {
  Stepped stepped;
  auto& host = the<PhoneHost>();
  EXPECT_THROW(host.call("Init"), std::runtime_error);
  std::vector<std::string> calls;
  host.answer = [&](const std::string& method, const PhoneHost::Argument& argument) {
    // The index tells which kind of argument came: 0 for none, 1 for text, 2 for a number.
    calls.push_back(method + std::to_string(argument.index()));
    // A refusal comes back to the caller as an exception.
    return method != "Fly";
  };
  host.call("Init");
  host.call("Login", "");
  host.call("UpdateLevel", 7);
  EXPECT_THROW(host.call("Fly"), std::runtime_error);
  EXPECT_EQ(calls, (std::vector<std::string>{"Init0", "Login1", "UpdateLevel2", "Fly0"}));

  std::string got;
  host.receive("SDKInterface", "OnMessage", [&](const std::string& text) { got += text; });
  host.send("SDKInterface", "OnMessage", "0;hello");
  host.send("Nobody", "OnMessage", "lost");
  EXPECT_EQ(got, "");
  passFrames();
  EXPECT_EQ(got, "0;hello");
  EXPECT_TRUE(the<Log>().has("\"OnMessage\" to \"Nobody\" reaches nobody"));
}
