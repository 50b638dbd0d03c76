/*
 * Holds the differences between sales channels as data, so that the code for login and purchase
 * can stay the same for each. Channel::current picks the row of the running platform, and fill
 * puts values into the named places of its forms. The lists of markets answer a second kind of
 * question, whether a feature applies to the market number of this installation, through isSoldIn.
 */
#include "app/phone/channels.h"

#include <fmt/args.h>
#include <fmt/format.h>

#include <algorithm>

#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_platform.h"
#include "engine/objects/services.h"
#include "ui/data_utils.h"

namespace client {
namespace {

// These strings are made at program start in the order in which they stand. Each must come before
// those built from it and before the table below, or it would still be empty when it is copied.
const std::string nineFields = "{role} {name} {level} {server} {serverName} {gold} {vip} {faction} {createTime}";
const std::string tenFields = nineFields + " {center}";
const std::string serverList = "{info}&package={market}&v={version}";

const std::string device = "&getOrderId=1&mac={mac}&imei={imei}";
// With flag 7, market 100001, user u1 and money 6 this ends in "&ext=7|100001|u1&money=6". The
// table puts a word or another placeholder in front.
const std::string order = device + "&ext={flag}|{market}|{user}&money={money}";
// The price gets its decimals as plain text: money 6 gives "game_price=6.00", so money has to be a
// whole number here.
const std::string longOrder = device +
                              "&ext={flag}|{market}|{user}|{role}&money={money}&game_guid={guid}&game_level={level}"
                              "&notify_id=-1&subject=" +
                              DataUtils::UrlEncode("元宝") +
                              "&game_role_id={role}&game_role_name={name}&game_area={flag}&game_price={money}.00";
const std::string pay = "{money} {flag}|{market} {orderId}";

using enum SDKPlatformType;
// A row leaves out what its channel doesn't use. The first has neither order nor pay, the next
// three have pay without order.
const std::map<SDKPlatformType, Channel> channels{
    {nosdk, {.serverList = "r=vhkx&sid=&package={market}&v={version}", .playerInfo = tenFields}},
    {tolvan,
     {.serverList = "r=9kit{info}&v={version}",
      .playerInfo = nineFields,
      .pay = "{money} {currency} {flag} {orders}9kit"}},
    {wr,
     {.serverList = "r=wrand&sid={info}&package={market}&v={version}",
      .playerInfo = "{role} {name} {level} {server} {serverName} {createTime}",
      .pay = "{money} {role} {name} {level} {flag}|{market}"}},
    {sorvik, {.serverList = serverList, .playerInfo = tenFields + " {leader}", .pay = "{flag}|{market} {money}"}},
    {brenmoor, {.serverList = serverList, .playerInfo = tenFields, .order = "{payCallback}" + order, .pay = pay}},
    {vh2468, {.serverList = serverList, .playerInfo = tenFields, .order = "vh2468" + order, .pay = pay}},
    {nimbel,
     {.serverList = serverList,
      .playerInfo = tenFields,
      .order = "{account}" + order,
      .pay = "{money} {goldNum} {flag}|{market} {orderId}"}},
    {f5190, {.serverList = serverList, .playerInfo = tenFields, .order = "5190" + order, .pay = pay}},
    {varnholtfanti,
     {.serverList = serverList,
      .playerInfo = tenFields + " {gid}",
      .order = "varnholtfanti" + order,
      .pay = pay + " {pid}"}},
    {morvel,
     {.serverList = serverList,
      .playerInfo = tenFields,
      .order = "morvel" + longOrder,
      .pay = "{money} {flag}|{market} {sign} {orderId}"}},
    {kwb,
     {.serverList = serverList, .playerInfo = tenFields, .order = "{account}" + order, .pay = pay + " {pid} {gold}"}},
};

}  // namespace

// A platform without a row makes at() throw std::out_of_range, so a new platform needs its row
// before it can be the current one.
const Channel& Channel::current() { return channels.at(the<SDKPlatform>().CUR_PLATFORM); }

// "{flag}|{market} {money}" with 7, 100001 and 6 gives "7|100001 6". A place whose name is missing
// from the values makes vformat throw, while values that the form doesn't name do no harm. Braces
// inside a value are not filled in again.
std::string fill(const std::string& form, const Values& values) {
  fmt::dynamic_format_arg_store<fmt::format_context> arguments;
  for (auto& [name, value] : values) arguments.push_back(fmt::arg(name.c_str(), value));
  return fmt::vformat(form, arguments);
}

// Without this, role 12 named "Iron Wolf" at level 30 would give "12 Iron Wolf 30", and "Wolf"
// would stand where the level belongs.
std::string oneWord(std::string name) {
  std::replace(name.begin(), name.end(), ' ', '-');
  return name;
}

// Both ends of a range belong to it; a single number is written twice. A Markets only refers to
// its numbers, which live as long as the variable it was first set up with, so these lists have to
// remain variables at this level.
const Markets appStoreRateMarkets{{180001, 180009},   {1520001, 1520003}, {2440001, 2440001}, {2900001, 2900002},
                                  {2960001, 2960001}, {2960007, 2960009}, {2980001, 2980001}, {3000001, 3000001},
                                  {3020001, 3020001}, {3520001, 3520001}, {3620001, 3620001}};
const Markets qlmLoginMarkets{{1400001, 1400001}, {2320001, 2320001}, {3100003, 3100003}, {3160004, 3160004}};
const Markets logoutMarkets{
    {100001, 100001}, {180001, 180009}, {1400001, 1400001}, {3100003, 3100003}, {3160004, 3160004}};
const Markets userCenterMarkets{{2220001, 2220001}, {2280001, 2280001}, {2280003, 2280005},
                                {2280018, 2280018}, {2460005, 2460005}, {3340001, 3340001}};
const Markets marketsWithoutCreateRole{{1760001, 1760004}};
const Markets marketsWithoutUpdateLevel{{1760001, 1760002}, {1760012, 1760015}};

bool isSoldIn(const Markets& markets) {
  // In userCenterMarkets, 2280004 falls into the range from 2280003 to 2280005, but 2280002 falls
  // into none.
  int market = the<RuntimeEnvironment>().market;
  return std::any_of(markets.begin(), markets.end(),
                     [&](const MarketRange& range) { return market >= range.first && market <= range.last; });
}

}  // namespace client
