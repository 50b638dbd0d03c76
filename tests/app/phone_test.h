/*
 * Prepares a role, a server and a market with fixed values, and records what the client then asks
 * of its phone host or tells its scripts. Both kinds of calls are appended to one string, so their
 * order relative to each other can be checked too. Tests read it with told() and change the
 * environment, role and platform through references to the shared objects.
 */
#pragma once
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/phone/sdk_interface.h"
#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_platform.h"
#include "core/hub/app_facade.h"
#include "records/role/faction_vo.h"
#include "records/role/money_data.h"
#include "records/things/player_data.h"
#include "tests/stepping.h"

// A client in the game, on a phone whose host writes down what it is asked for. So do the scripts with notifications.
class PhoneTest : public testing::Test {
 protected:
  PhoneTest() {
    using namespace client;
    the<PhoneHost>().answer = [this](const std::string& method, const PhoneHost::Argument& argument) {
      story += fmt::format("{}({}) ", method, written(argument));
      return true;
    };
    // A body that has no text form is written as "object".
    the<AppFacade>().tellScripts = [this](std::string_view name, const Value& body, const Value&, const Value&) {
      story += fmt::format("{}:{} ", name, body.toText().value_or("object"));
    };
    environment.centerServerUrl = "center:80";
    environment.market = 5;
    environment.flag = "s1";
    environment.serverId = 3;
    environment.serverName = "Sea of Stars";
    environment.extData = Table{{"gid", "g1"}, {"guid", 8}};
    // 2^53 + 1: a detour through a double would change the last digit.
    role.roleId = 9007199254740993;
    role.setNickname("Li Mei");
    role.lvl = 30;
    role.vipType = 2;
    role.moneyData->gold = 500;
    role.factionVo->name = "Iron Fist";
    role.factionVo->leaderName = "Old Wu";
  }

  // Hands the story over and leaves it empty, so that each check sees what came since the last
  // one.
  std::string told() { return std::exchange(story, {}); }

  static std::string written(const engine::PhoneHost::Argument& argument) {
    if (auto* text = std::get_if<std::string>(&argument)) return '"' + *text + '"';
    if (auto* number = std::get_if<int>(&argument)) return std::to_string(*number);
    if (auto* intent = std::get_if<engine::PhoneHost::Intent>(&argument)) return intent->address;
    // Without an argument nothing stands between the parentheses, as in "Login()", while an empty
    // text gives a pair of quotes.
    return "";
  }

  Stepped stepped;
  std::string story;
  client::RuntimeEnvironment& environment = engine::the<client::RuntimeEnvironment>();
  // The reference is good as long as PlayerData keeps this object.
  client::RoleData& role = *(engine::the<client::PlayerData>().data = std::make_shared<client::RoleData>());
  client::SDKPlatformType& platform = engine::the<client::SDKPlatform>().CUR_PLATFORM;
};
