#pragma once
#include <initializer_list>
#include <map>
#include <string>

namespace client {

// All that differs between the channels through which the game is sold.

// What the SDK of a channel and the center server want to be told. "{…}" stands for a value.
struct Channel {
  std::string serverList;  // the query for the list of servers after a login
  std::string playerInfo;  // to the phone host
  std::string order = {};  // the query for an order number; none: the purchase begins without
  std::string pay = {};    // to the phone host; none: nothing is for sale

  static const Channel& current();
};

using Values = std::map<std::string, std::string>;
std::string fill(const std::string& form, const Values& values);
// The phone host takes a text apart at its blanks: those inside a name become "-".
std::string oneWord(std::string name);

// The channels of a market, by their numbers.
struct MarketRange {
  int first, last;
};
using Markets = std::initializer_list<MarketRange>;
extern const Markets appStoreRateMarkets, qlmLoginMarkets, logoutMarkets, userCenterMarkets;
extern const Markets marketsWithoutCreateRole, marketsWithoutUpdateLevel;
bool isSoldIn(const Markets& markets);

// The shop that offers a newer client.
inline constexpr const char* storeProgram = "com.android.vending";
inline constexpr const char* storeAddress = "market://details?id=";

}  // namespace client
