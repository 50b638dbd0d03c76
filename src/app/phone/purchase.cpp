#include "app/phone/purchase.h"

#include <map>

#include "app/phone/center_requests.h"
#include "app/phone/channels.h"
#include "app/phone/sdk_interface.h"
#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_info.h"
#include "core/texts/lan_util.h"
#include "engine/log.h"
#include "engine/urls/url.h"
#include "engine/values/json.h"
#include "records/things/player_data.h"
#include "resources/loading/load_manager.h"
#include "ui/data_utils.h"

namespace client {
namespace {

std::string orderUrl(const Channel& channel, int money) {
  constexpr auto value = &CenterRequests::queryValue;
  auto& environment = the<RuntimeEnvironment>();
  const RoleData& role = the<PlayerData>().role();
  const std::string& user = environment.userID;
  return CenterRequests::url("/lumo/api/pay_callback.php?r=") +
         fill(channel.order + "&roleID={role}&roleName={name}&serverID={server}&serverName={serverName}",
              {{"payCallback", environment.payCallback},
               {"account", value(user.substr(0, user.find('_')))},
               {"mac", value(the<SDKInfo>().MACAddress)},
               {"imei", value(the<SDKInfo>().IMEI)},
               {"flag", value(environment.flag)},
               {"market", std::to_string(environment.market)},
               {"user", value(user)},
               {"money", std::to_string(money)},
               {"guid", value(environment.extData["guid"].to<std::string>().value_or(""))},
               {"role", std::to_string(role.roleId)},
               {"name", DataUtils::UrlEncode(role.nickname())},
               {"level", std::to_string(role.lvl)},
               {"server", std::to_string(environment.serverId)},
               {"serverName", DataUtils::UrlEncode(environment.serverName)}});
}

// What an answer says, or nothing when it is none.
Json parsed(const std::string& reply) {
  try {
    return Json::parse(reply);
  } catch (const JsonError&) {
    return {};
  }
}

void callPay(const Channel& channel, const Values& values) {
  SDKInterface::Instance().CallSDKInterface("Pay", fill(channel.pay, values));
}

bool isOrderNumber(const Json& id) {
  return (id.kind() == Json::Kind::text || id.kind() == Json::Kind::integer) && !id.toText().empty();
}

// Requests that are under way at the same time may get the same order, which is paid once. A later one pays whatever it
// gets: the player may have left the order open.
struct Orders {
  int requests = 0;                 // so far, which numbers them
  std::map<std::string, int> paid;  // by order: the last request that was under way when it was paid
};

void payOrder(const Channel& channel, Values values, int request, const std::string& reply) {
  Json order = parsed(reply);
  for (const char* name : {"orderId", "pid", "sign", "gold"}) values[name] = order[name].toText();
  std::string error = order["error"].toText();
  if (!error.empty() || !isOrderNumber(order["orderId"])) return logError("请求订单号失败:{}", error);
  if (values["gold"].starts_with('-')) return logError("请求订单号失败:the amount is {}", values["gold"]);
  auto& orders = the<Orders>();
  const std::string& number = values["orderId"];
  if (auto paid = orders.paid.find(number); paid != orders.paid.end() && request <= paid->second) {
    return logInfo("This order is being paid already");
  }
  logInfo("请求订单号返回:{}", number);
  const int last = orders.requests;
  callPay(channel, values);
  orders.paid[number] = last;
}

}  // namespace

void Purchase::Pay(int goldNum, int money) {
  if (money == 0) money = goldNum / EXCHANGE_RATE;
  logInfo("Pay-----------{},{}", goldNum, money);
  if (money < 1 || goldNum < 0) return logError("There is no buying {} for {}", goldNum, money);
  const Channel& channel = Channel::current();
  if (channel.pay.empty()) return;

  auto& environment = the<RuntimeEnvironment>();
  const RoleData& role = the<PlayerData>().role();
  const Values values{{"money", std::to_string(money)},
                      {"goldNum", std::to_string(goldNum)},
                      {"currency", oneWord(LanUtil::getValue(100211))},
                      {"orders", CenterRequests::url("/lumo/api/pay_callback.php?r=")},
                      {"flag", environment.flag},
                      {"market", std::to_string(environment.market)},
                      {"role", std::to_string(role.roleId)},
                      {"name", oneWord(role.nickname())},
                      {"level", std::to_string(role.lvl)}};
  if (channel.order.empty()) return callPay(channel, values);

  std::string url = orderUrl(channel, money);
  logInfo("请求订单地址:{}", withoutQuery(url));
  auto complete = [&channel, values, request = ++the<Orders>().requests](const std::shared_ptr<LoadParam>& param) {
    payOrder(channel, values, request, param->text);
  };
  auto fail = [](const LoadRequest&) { logError("请求订单号失败:the center server can't be reached"); };
  the<LoadManager>().LoadJson(
      url, {.completeFun = LoadManager::DownCompleteDelegate(complete), .errorFun = LoadRequest::ErrorDelegate(fail)},
      2);
}

}  // namespace client
