#pragma once

namespace client {

// Buying the game's currency through the channel's SDK.
struct Purchase {
  static constexpr int EXCHANGE_RATE = 10;  // units of the currency for one of money

  // With a `money` of 0 it follows from `goldNum`. Goes on in the phone host, for most channels after the center server
  // has given the order a number.
  static void Pay(int goldNum, int money);
};

}  // namespace client
