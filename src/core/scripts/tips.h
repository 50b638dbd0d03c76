#pragma once
#include <string>

#include "engine/objects/callback.h"

namespace client {

// A question or piece of news for the player, with one button or two. A text that is left out is nil for the scripts.
struct Tips {
  std::string content;
  std::string btnText = {};
  Callback<void()> callback = {};
  std::string btnNoText = {};
  Callback<void()> clickNoCallBack = {};

  std::string title = {};
  int style = 1;
  bool isCenter = false;
  bool showCloseBtn = true;
  bool isReconnectionTips = false;  // above the loading screen
};

}  // namespace client
