#pragma once
#include "core/hub/notification.h"

namespace client {

struct WinParam;

// Opens and closes windows, those that client code builds and those of the scripts.
class MenuOpenCommand {
 public:
  void Execute(const Notification& notification);

 private:
  void showWin(const Value& body, WinParam& winParam);
  void closeWin(const WinParam& winParam);
};

}  // namespace client
