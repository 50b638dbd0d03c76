#include "program/stand_in_phone.h"

#include "core/scripts/lua_binder.h"
#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/ui/touches/hand.h"

namespace sample {
using namespace engine;
namespace {

void tellClient(const char* message) { the<PhoneHost>().send("SDKInterface", "OnMessage", message); }

}  // namespace

SamplePhone::SamplePhone(bool endsClient) : endsClient_(endsClient) {
  the<client::LuaBinder>().immediate.push_back({"Hand"});
}

bool SamplePhone::answer(const std::string& method, const PhoneHost::Argument&) const {
  if (method == "Init") {
    tellClient("3;sample phone~13~02:00:00:00:00:01~2048");  // what it is
  } else if (method == "Login") {
    logInfo("The player logs in on the phone");
    tellClient("2;");
  } else if (method == "Exit") {
    logInfo("The player leaves the game");
    if (endsClient_) the<Application>().quit();
  }
  return true;
}

}  // namespace sample
