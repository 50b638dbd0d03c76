/*
 * Lays out the phone host's bridge for scripts, together with services that no longer need the
 * bridge itself. Fields go through share, which reads and writes the current bridge without the
 * script holding it. Requests, purchases, the server log and the market questions appear as
 * methods of the bridge, though their lambdas and isIn ignore it and call static functions or
 * isSoldIn. A conversion at the top decides in which form a script's argument reaches the host.
 */
#include "app/phone/center_requests.h"
#include "app/phone/channels.h"
#include "app/phone/purchase.h"
#include "app/phone/sdk_interface.h"
#include "app/phone/server_flag.h"
#include "engine/classes/class.h"
#include "records/chat/chat_send_vo.h"

namespace engine {

// A number goes to the phone host as an integer, everything else as text.
template <>
struct Conversion<PhoneHost::Argument> {
  static constexpr auto name = "text or integer";
  // The kind of the value decides, not its look: the text "12" stays text, while the number 12
  // becomes an integer. No value at all gives a default argument, and what isn't text but won't
  // convert to int32_t goes on to the text conversion.
  static std::optional<PhoneHost::Argument> from(const Value& value) {
    if (value.isNone()) return PhoneHost::Argument();
    if (value.kind() != Value::Kind::text) {
      if (auto number = value.to<int32_t>()) return *number;
    }
    return value.to<std::string>();
  }
};

}  // namespace engine

namespace client {
namespace {

using Bridge = SDKInterface;

// A field of the one bridge that scripts reach through the class.
template <auto field>
void share(Class<Bridge>& c, const char* name) {
  using Type = std::remove_reference_t<decltype(std::declval<Bridge&>().*field)>;
  // The bridge is asked for at each access, not when the class is described, so describing it
  // needs no bridge. Scripts read a copy; to change a field they must assign it anew.
  c.classProperty<[] { return Bridge::Instance().*field; }, [](Type value) { Bridge::Instance().*field = value; }>(
      name);
}

// The form of CallSDKInterface for a script that holds a bridge. It is given to classMethod below,
// beside the lambda that finds the bridge by itself.
void callThrough(Bridge& bridge, const std::string& methodName, const Bridge::Argument& param) {
  bridge.CallSDKInterface(methodName, param);
}

// The list is a template argument, so each list yields a plain function of its own that can be
// bound by name. IsNeedLoginOut, for instance, is bound to logoutMarkets and answers true on
// market 180005, which lies between 180001 and 180009.
template <const Markets& markets>
bool isIn(Bridge&) {
  return isSoldIn(markets);
}

}  // namespace

void describe(Class<SDKInterface> c) {
  c.base<Component>().classMethod<&Bridge::Create>("Create").classProperty<&Bridge::Instance>("Instance");
  // The type of each field is derived from the member pointer, so a field that changes its type
  // needs no change here as long as scripts can convert the new one.
  share<&Bridge::chatVo>(c, "chatVo");
  share<&Bridge::IsCreateRole>(c, "IsCreateRole");
  share<&Bridge::CreateRoleTime>(c, "CreateRoleTime");
  share<&Bridge::sdkConfigVersion>(c, "sdkConfigVersion");
  share<&Bridge::IsDontNeedEffect>(c, "IsDontNeedEffect");
  share<&Bridge::IsLoginRollBg>(c, "IsLoginRollBg");
  share<&Bridge::openId>(c, "openId");

  // Scripts call it through the class as well as through the bridge.
  c.classMethod<[](const std::string& methodName, const Bridge::Argument& param) {
    Bridge::Instance().CallSDKInterface(methodName, param);
  },
                &callThrough>("CallSDKInterface");

  c.field<&Bridge::message>("message")
      .method<&Bridge::Login>("Login")
      .method<&Bridge::LoginOut>("LoginOut")
      .method<&Bridge::ShowCenter>("ShowCenter")
      .method<&Bridge::Exit>("Exit")
      .method<&Bridge::ServerLogin>("ServerLogin")
      .method<&Bridge::UpdatePlayerInfo>("UpdatePlayerInfo")
      .method<&Bridge::UpdateLevel>("UpdateLevel")
      .method<&Bridge::ShieldPush>("ShieldPush")
      .method<&Bridge::PopupDialog>("PopupDialog")
      .method<&Bridge::OpenAlbum>("OpenAlbum")
      .method<&Bridge::OpenCamera>("OpenCamera")
      .method<&Bridge::SendEvent>("SendEvent")
      .method<&Bridge::Print>("Print")
      .method<&Bridge::SaveImage>("SaveImage")
      .method<&Bridge::UploadFile>("UploadFile")
      .method<&Bridge::UploadFileByFile>("UploadFileByFile")
      .method<&Bridge::OnMove>("OnMove")
      .method<&Bridge::OnOpenAlbum>("OnOpenAlbum")
      .method<&Bridge::SpeechRecognition>("SpeechRecognition");
  // These names share one function, so scripts that call them still find a method.
  for (const char* name : {"OnPress", "CheckQLMLogin", "CheckLoginOut", "CheckShowCenter"}) {
    c.method<&Bridge::ignore>(name);
  }

  // The bridge comes first in each parameter list because method passes the object along; the
  // functions behind these lambdas are called without it.
  c.method<[](Bridge&, const std::string& type) { CenterRequests::Regstat(type); }>("Regstat")
      .method<[](Bridge&, const std::string& urlParam, const Callback<void(const std::string&)>& loadCallback) {
        CenterRequests::SendMsgToPhp(urlParam, loadCallback);
      }>("SendMsgToPhp")
      .method<[](Bridge&, int goldNum, int money) { Purchase::Pay(goldNum, money); }>("Pay")
      .method<[](Bridge&) { ServerFlag::writeServerSignToLog(); }>("writeServerSignToLog")
      .method<[](Bridge&) { ServerFlag::RemoveServerLog(); }>("RemoveServerLog")
      .method<&isIn<appStoreRateMarkets>>("IsAppStoreRate")
      .method<&isIn<qlmLoginMarkets>>("IsQLMLogin")
      .method<&isIn<logoutMarkets>>("IsNeedLoginOut")
      .method<&isIn<userCenterMarkets>>("IsNeedShowCenter")
      .method<&isIn<marketsWithoutCreateRole>>("IsQLTDontCreateRole")
      .method<&isIn<marketsWithoutUpdateLevel>>("IsQLTDontUpdateLevel");
}

}  // namespace client
