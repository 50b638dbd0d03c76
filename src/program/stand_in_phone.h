#pragma once
#include <string>

namespace client {

// Stands in for the program on the phone that the client runs in. It answers what the settings say, and gives the
// scripts a hand with which they can play the player.
struct StandInPhone {
  static void connect();  // before the scripts start

  std::string loginAnswer;    // what the channel's login gives: the account and its token
  std::string paymentAnswer;  // what the channel reports of a payment; empty: it reports nothing
  bool endsClient = true;     // when the player leaves the game

 private:
  void answer(const std::string& method) const;
};

}  // namespace client
