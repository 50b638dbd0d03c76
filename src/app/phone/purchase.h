#pragma once

namespace client {

// Buying the game's currency through the channel's SDK.
struct Purchase {
  static constexpr int EXCHANGE_RATE = 10;  // units of the currency for one of money

  // A `money` of 0 is worked out from `goldNum`. The phone host carries on with the purchase, for most channels after
  // the center server has given the order a number.
  static void Pay(int goldNum, int money);
};

}  // namespace client
