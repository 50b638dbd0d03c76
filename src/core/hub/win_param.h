#pragma once
#include <cstdint>
#include <string>

#include "engine/value.h"

namespace client {
using namespace engine;

// What the notification "menuOpen" carries: which window to open or close, and what the window has to know.
struct WinParam : Object {
  static constexpr int32_t ACTION_AUTO = 0;  // closes it when it shows, else opens it
  static constexpr int32_t ACTION_OPEN = 1;
  static constexpr int32_t ACTION_CLOSE = 2;

  explicit WinParam(std::string type, int32_t index = 1, int32_t action = ACTION_OPEN, Value data = {})
      : type(std::move(type)), tabIdx(std::to_string(index)), action(action), data(std::move(data)) {}

  std::string type;  // the window's name
  std::string tabIdx;
  int32_t action;
  Value data;
};

}  // namespace client
