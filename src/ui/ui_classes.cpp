#include "ui/ui_classes.h"

#include "engine/classes/classes.h"
#include "ui/drawing/render_order.h"
#include "ui/lists/arc_scroll_view.h"
#include "ui/lists/ui_drag_drop_item_ex.h"
#include "ui/texts/rich_utility.h"
#include "ui/ui_kit_classes.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"

namespace client {

void addUiClasses() {
  addUiKitClasses();
  auto& classes = the<Classes>();
  classes.add<PopupUtil, ModuleConfig, MainWinUtil>();
  classes.add<RenderUtil, RenderUtility, RichUtility, ArcScrollView, UIDragDropItemEx>();
}

}  // namespace client
