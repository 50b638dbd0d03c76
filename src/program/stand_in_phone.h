#pragma once
#include <string>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

// Stands in for the program on the phone that the client runs in. It answers what the settings say. Scripts can have it
// tell the client what happens on a phone, and get a hand with which they play the player.
struct StandInPhone : OneOfAKind {
  static void connect();  // before the scripts start

  // They reach the client with the next frame.
  void setFocus(bool focused) { report("onFocus", focused); }  // like a call that comes in
  void setPause(bool paused) { report("onPause", paused); }    // like the home key
  void runOutOfMemory() { report("onLowMemory"); }

  std::string loginAnswer;    // what the channel's login gives: the account and its token
  std::string paymentAnswer;  // what the channel reports of a payment; empty: it reports nothing
  bool endsClient = true;     // when the player leaves the game

 private:
  void answer(const std::string& method) const;
  void report(const char* event, bool state = true) const;
};
void describe(Class<StandInPhone> c);

}  // namespace client
