#include "engine/ui/ui_classes.h"

#include "engine/classes/classes.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/space/renderer.h"
#include "engine/tween/tweens.h"
#include "engine/ui/center_on_child.h"
#include "engine/ui/child_layout.h"
#include "engine/ui/color_tint.h"
#include "engine/ui/drag_forwarder.h"
#include "engine/ui/drag_item.h"
#include "engine/ui/drop_area.h"
#include "engine/ui/endless_list.h"
#include "engine/ui/event_listener.h"
#include "engine/ui/grid.h"
#include "engine/ui/hand.h"
#include "engine/ui/label.h"
#include "engine/ui/localized_text.h"
#include "engine/ui/panel.h"
#include "engine/ui/popup_list.h"
#include "engine/ui/progress_bar.h"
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
#include "engine/ui/transition.h"
#include "engine/ui/transition_trigger.h"
#include "engine/ui/transitions.h"
#include "engine/ui/typewriter.h"
#include "engine/ui/ui_camera.h"
#include "engine/ui/ui_events.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_tools.h"
#include "engine/ui/widget.h"

namespace engine {

void addUiClasses() {
  the<Classes>()
      .add<Texture, Shader, Atlas, Font, Tween, Sequence, Tweens, UiEvents, Hand, UiTools, BoxCollider, Camera,
           Material, Renderer, Widget, Panel, Picture, Sprite, TexturePicture, Label, UiRoot, UiCamera, EventListener,
           SpringMover, ProgressBar, Slider, ScrollBar, ScrollView, DragForwarder, ChildLayout, Grid, TableLayout,
           EndlessList, CenterOnChild, DragItem, DropArea, LocalizedText, TextField, Toggle, ColorTint, PushButton,
           PopupList, Typewriter, SpriteAnimation, Transition, AlphaTransition, WidthTransition, HeightTransition,
           PositionTransition, RotationTransition, ScaleTransition, TransitionTrigger>();
}

}  // namespace engine
