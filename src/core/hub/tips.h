#pragma once
#include <cstdint>
#include <string>

#include "engine/callback.h"

namespace client {
using namespace engine;

// A question or piece of news for the player, with one button or two. The scripts show it.
struct Tips {
  std::string content;
  std::string btnText = {};
  Callback<void()> callback = {};
  std::string btnNoText = {};  // none: no second button
  Callback<void()> clickNoCallBack = {};

  std::string title = {};
  int32_t style = 1;
  bool isCenter = false;
  bool showCloseBtn = true;
  bool isReconnectionTips = false;  // in the window that lies above the loading screen

  void show() const;
};

}  // namespace client
