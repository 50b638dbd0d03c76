#pragma once
#include "ui/windows/window.h"

namespace client {

// The console for testers and game masters: the traffic log and the command panel, as two tabs.
class DebugWindow : public Window {
 public:
  DebugWindow() { isModel = false; }

  using Window::show;
  void show() override;

 protected:
  void OnStart() override;
};

}  // namespace client
