/*
 * Sets up a 420 by 580 window with two tabs when it starts, and on each show places it at a fixed
 * position with its close button active.
 */
#include "features/console/debug_window.h"

#include "core/hub/module_param.h"
#include "features/console/debug_panel.h"
#include "features/console/out_put_panel.h"
#include "ui/buttons/button.h"
#include "ui/ui_create.h"

namespace client {

void DebugWindow::show() {
  Window::show();
  refreshBg();
  node().setPosition({-190, 280, 0});
  if (Button* close = getBtnClose()) close->node().setActive(true);
}

void DebugWindow::OnStart() {
  isScale = false;
  node().name = ModuleParam::TEST;
  setSize(420, 580);
  TabbedPane& tabs = UICreate::createTabbedPane(*content);
  tabs.setLocation(18, -6);
  tabs.setSize(390, 470);
  tabs.appendTab<OutPutPanel>();
  tabs.appendTab<DebugPanel>();
  // Index 1 selects DebugPanel, so this depends on the order of the two appends.
  tabs.setSelectedIndex(1);
}

}  // namespace client
