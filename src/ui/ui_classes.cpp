#include "ui/ui_classes.h"

#include "core/util.h"
#include "engine/classes/classes.h"
#include "ui/buttons/button.h"
#include "ui/buttons/check_box.h"
#include "ui/buttons/custom_inlay_button.h"
#include "ui/buttons/tab_button.h"
#include "ui/drawing/particle_clip.h"
#include "ui/drawing/render_order.h"
#include "ui/images/image.h"
#include "ui/images/ui_atlas_simple_bg.h"
#include "ui/lists/arc_scroll_view.h"
#include "ui/lists/ui_center_on_child_my.h"
#include "ui/lists/ui_drag_drop_item_ex.h"
#include "ui/texts/rich_utility.h"
#include "ui/texts/text_area.h"
#include "ui/widget_helpers.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"

namespace client {

void addUiClasses() {
  auto& classes = the<Classes>();
  classes.add<Button, CheckBox, TabButton, CustomInlayButton, ImageButtonTest, ActivityIcon>();
  classes.add<Image, UIAtlasSimpleBg, UISlicedSprite, UIFilledSprite, TextInput, TextArea, UICenterOnChild_My, Test>();
  classes.add<PopupUtil, ModuleConfig, MainWinUtil>();
  classes.add<RenderUtil, RenderUtility, RichUtility, ArcScrollView, UIDragDropItemEx>();
  classes.extend<Util, &describeWidgetHelpers>();
}

}  // namespace client
