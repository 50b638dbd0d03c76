#pragma once
#include <memory>
#include <string>

#include "engine/values/value.h"

namespace client {

// What the notification "menuOpen" asks for: a window by its name, what to do with it and what to tell it.
struct WinParam : Record {
  // `ACTION_AUTO` opens the window if it is closed, and closes it if it is open.
  enum { ACTION_AUTO, ACTION_OPEN, ACTION_CLOSE };

  explicit WinParam(std::string type, std::string tabIdx = "1", int action = ACTION_OPEN, Value data = {})
      : type(std::move(type)), tabIdx(std::move(tabIdx)), action(action), data(std::move(data)) {}
  WinParam(std::string type, int index, int action = ACTION_OPEN, Value data = {})
      : WinParam(std::move(type), std::to_string(index), action, std::move(data)) {}

  // `data` as a table of the scripts: a new one if there is no data yet, null if the data is something else.
  std::shared_ptr<ScriptTable> GetTable();

  std::string type;  // the window's name
  std::string tabIdx;
  int action;
  Value data;
};
void describe(engine::Class<WinParam> c);

}  // namespace client
