/*
 * Plays the phone's side of the talk between the client and its host. connect() registers the
 * class for the scripts, listens on PhoneHost for the events that report() sends under the same
 * node name, and makes answer() the handler for the methods that the client asks of the phone.
 * What a script raises with setFocus, setPause or runOutOfMemory therefore passes through
 * PhoneHost before it reaches Scenes or Application.
 */
#include "program/stand_in_phone.h"

#include <algorithm>

#include "core/environment/runtime_environment.h"
#include "core/scripts/lua_binder.h"
#include "engine/classes/class.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"

namespace client {
namespace {

constexpr const char* nodeName = "StandInPhone";

// The numbers go out at the front of the message, so they are part of its format and must keep
// their values.
enum class Report { notification = 0, login = 2, phoneInfo = 3 };

// Puts the number before the text, with a semicolon between: a login answer "abc" goes out as
// "2;abc".
void tellClient(Report report, const std::string& info) {
  the<PhoneHost>().send("SDKInterface", "OnMessage", fmt::format("{};{}", int(report), info));
}

std::string phoneInfo() {
  constexpr int systemVersion = 13;
  auto& device = the<Application>();
  return fmt::format("{}~{}~{}~{}", device.deviceModel, systemVersion, device.hardwareAddress, device.systemMemory);
}

// A market below 0 is sent as 0: channel 5 with market -1 gives "5 0".
std::string channelInfo() {
  auto& environment = the<RuntimeEnvironment>();
  return fmt::format("{} {}", environment.channel, std::max(environment.market, 0));
}

}  // namespace

void StandInPhone::connect() {
  the<Classes>().add<StandInPhone>();
  the<LuaBinder>().immediate.push_back({"Hand"});
  the<LuaBinder>().immediate.push_back({"StandInPhone"});
  auto listen = [](const char* event, auto tell) {
    // Undoes what report() does to the bool: only "yes" counts as true, any other text as false.
    the<PhoneHost>().receive(nodeName, event, [tell](const std::string& state) { tell(state == "yes"); });
  };
  listen("onFocus", [](bool focused) { the<Scenes>().tellFocus(focused); });
  listen("onPause", [](bool paused) { the<Scenes>().tellPause(paused); });
  listen("onLowMemory", [](bool) { the<Application>().onLowMemory.call("A lack of memory"); });
  // The handler keeps a reference to the service, so the service must live for as long as the
  // handler can be called.
  the<PhoneHost>().answer = [&phone = the<StandInPhone>()](const std::string& method, const PhoneHost::Argument&) {
    phone.answer(method);
    return true;  // what needs no answer is taken note of
  };
}

void StandInPhone::report(const char* event, bool state) const {
  the<PhoneHost>().send(nodeName, event, state ? "yes" : "no");
}

void StandInPhone::answer(const std::string& method) const {
  if (method == "Init") {
    tellClient(Report::phoneInfo, phoneInfo());
  } else if (method == "GetChannelID") {
    the<PhoneHost>().send("InitScene", "ReceiveChannelID", channelInfo());
  } else if (method == "Login") {
    logInfo("The player logs in on the phone");
    // Sent even when loginAnswer is empty, then as "2;", whereas an empty paymentAnswer sends
    // nothing.
    tellClient(Report::login, loginAnswer);
  } else if (method == "Pay") {
    logInfo("The player pays on the phone");
    if (!paymentAnswer.empty()) tellClient(Report::notification, paymentAnswer);
  } else if (method == "Exit") {
    logInfo("The player leaves the game");
    if (endsClient) the<Application>().quit();
  }
}

void describe(Class<StandInPhone> c) {
  c.method<&StandInPhone::setFocus>("setFocus")
      .method<&StandInPhone::setPause>("setPause")
      .method<&StandInPhone::runOutOfMemory>("runOutOfMemory");
}

}  // namespace client
