#include "program/stand_in_phone.h"

#include <algorithm>

#include "core/environment/runtime_environment.h"
#include "core/scripts/lua_binder.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"

namespace client {
namespace {

enum class Report { notification = 0, login = 2, phoneInfo = 3 };

void tellClient(Report report, const std::string& info) {
  the<PhoneHost>().send("SDKInterface", "OnMessage", fmt::format("{};{}", int(report), info));
}

std::string phoneInfo() {
  constexpr int systemVersion = 13;
  auto& device = the<Application>();
  return fmt::format("{}~{}~{}~{}", device.deviceModel, systemVersion, device.hardwareAddress, device.systemMemory);
}

std::string channelInfo() {
  auto& environment = the<RuntimeEnvironment>();
  return fmt::format("{} {}", environment.channel, std::max(environment.market, 0));
}

}  // namespace

void StandInPhone::connect() {
  the<LuaBinder>().immediate.push_back({"Hand"});
  the<PhoneHost>().answer = [&phone = the<StandInPhone>()](const std::string& method, const PhoneHost::Argument&) {
    phone.answer(method);
    return true;  // what needs no answer is taken note of
  };
}

void StandInPhone::answer(const std::string& method) const {
  if (method == "Init") {
    tellClient(Report::phoneInfo, phoneInfo());
  } else if (method == "GetChannelID") {
    the<PhoneHost>().send("InitScene", "ReceiveChannelID", channelInfo());
  } else if (method == "Login") {
    logInfo("The player logs in on the phone");
    tellClient(Report::login, loginAnswer);
  } else if (method == "Pay") {
    logInfo("The player pays on the phone");
    if (!paymentAnswer.empty()) tellClient(Report::notification, paymentAnswer);
  } else if (method == "Exit") {
    logInfo("The player leaves the game");
    if (endsClient) the<Application>().quit();
  }
}

}  // namespace client
