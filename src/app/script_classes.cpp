#include "app/script_classes.h"

#include "actors/paths/map_config.h"
#include "app/phone/sdk_interface.h"
#include "core/application/game_manager.h"
#include "core/environment/environment_classes.h"
#include "core/global_var.h"
#include "core/scripts/behaviour_delegate.h"
#include "core/scripts/lua_binder.h"
#include "core/scripts/lua_looper.h"
#include "core/scripts/lua_util.h"
#include "core/scripts/ui_ref_root.h"
#include "core/scripts/win_param.h"
#include "core/tables/config_manager.h"
#include "core/tables/tool_icon_util.h"
#include "core/texts/filter_text.h"
#include "core/util.h"
#include "engine/assets/atlas.h"
#include "engine/assets/font.h"
#include "engine/assets/shader.h"
#include "engine/assets/template_asset.h"
#include "engine/assets/texture.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/device/preferences.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/space/material.h"
#include "engine/space/renderer.h"
#include "engine/tween/tweens.h"
#include "engine/ui/center_on_child.h"
#include "engine/ui/color_tint.h"
#include "engine/ui/drag_item.h"
#include "engine/ui/endless_list.h"
#include "engine/ui/event_listener.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/popup_list.h"
#include "engine/ui/push_button.h"
#include "engine/ui/scroll_bar.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/spring_mover.h"
#include "engine/ui/sprite.h"
#include "engine/ui/sprite_animation.h"
#include "engine/ui/table_layout.h"
#include "engine/ui/text_field.h"
#include "engine/ui/texture_picture.h"
#include "engine/ui/toggle.h"
#include "engine/ui/transition_trigger.h"
#include "engine/ui/transitions.h"
#include "engine/ui/typewriter.h"
#include "engine/ui/ui_camera.h"
#include "engine/ui/ui_classes.h"
#include "engine/ui/ui_events.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_tools.h"
#include "engine/urls/url_request.h"
#include "net/network_manager.h"
#include "resources/loading/down_load_image.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"
#include "ui/drawing/render_order.h"
#include "ui/lists/arc_scroll_view.h"
#include "ui/texts/rich_utility.h"
#include "ui/ui_kit_classes.h"
#include "ui/widgets/ui_drag_drop_item_ex.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {

template <class... Ts>
void add(std::vector<LuaBinder::Binding>& bindings, const char* table = nullptr) {
  (bindings.push_back({&classInfo<Ts>, table}), ...);
}

}  // namespace

// In the order in which they are to appear. A class joins when it exists.
void listScriptClasses() {
  addUiClasses();  // templates know some more than the scripts
  addUiKitClasses();
  auto& [now, later] = the<LuaBinder>();

  add<ScriptLog, LuaLooper>(now);
  add<UiRoot, UiCamera, UiEvents, UiTools, EventListener, EndlessList, PushButton, ColorTint, Widget, Label, Toggle,
      TexturePicture, Sprite, ProgressBar, Slider, Grid, TextField, Panel, ScrollView, ScrollBar, Transition,
      TransitionTrigger, Atlas, Font>(now);
  add<BehaviourDelegate, GameManager, NetworkManager, ResourceManager, ResourceCommon, ResourceType, UIRefRoot,
      RenderUtil, RuntimeEnvironment, PlatformUtility, RenderUtility, WinParam, UpdateResourceBackground, FilterText,
      PopupUtil, SDKInterface, ModuleConfig, LuaUtil, DownLoadImage>(now);
  add<Component, Node, Camera, Application, Texture, Shader, TemplateAsset, Renderer, UrlRequest, Preferences>(
      now, "Engine");
  add<Util, ConfigManager, GlobalVar, MapConfig, MainWinUtil, ToolIconUtil>(now, "Quellin");

  add<PopupList, RichUtility, CenterOnChild, Typewriter, AlphaTransition, WidthTransition, HeightTransition,
      RotationTransition, PositionTransition, ScaleTransition, ArcScrollView, UIDragDropItemEx, SpringMover,
      SpriteAnimation, DragItem>(later);
  add<BoxCollider, Time, Material, TableLayout>(later, "Engine");
  add<Tweens, Tween, Sequence>(later, "Tween");
}

}  // namespace client
