#pragma once
#include <memory>
#include <string>

#include "engine/values/value.h"

namespace client {

// What the notification "menuOpen" asks for: a window by its name, what to do with it and what to tell it.
struct WinParam : Record {
  enum { ACTION_AUTO, ACTION_OPEN, ACTION_CLOSE };  // the first opens what is closed and closes what is open

  explicit WinParam(std::string type, std::string tabIdx = "1", int action = ACTION_OPEN, Value data = {})
      : type(std::move(type)), tabIdx(std::move(tabIdx)), action(action), data(std::move(data)) {}
  WinParam(std::string type, int index, int action = ACTION_OPEN, Value data = {})
      : WinParam(std::move(type), std::to_string(index), action, std::move(data)) {}

  // The data as a table of the scripts, made when there is none yet. None when the data is something else.
  std::shared_ptr<ScriptTable> GetTable();

  std::string type;  // the window's name
  std::string tabIdx;
  int action;
  Value data;
};
void describe(engine::Class<WinParam> c);

}  // namespace client
