#include "engine/loop/engine_classes.h"

#include "engine/assets/atlas.h"
#include "engine/assets/font.h"
#include "engine/assets/mesh.h"
#include "engine/assets/shader.h"
#include "engine/assets/text_asset.h"
#include "engine/assets/texture.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/device/preferences.h"
#include "engine/frame/input.h"
#include "engine/frame/time.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node.h"
#include "engine/scenes/rotation.h"
#include "engine/scenes/template_asset.h"
#include "engine/script/script_log.h"
#include "engine/sound/audio_source.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/space/material.h"
#include "engine/space/mesh_collider.h"
#include "engine/space/physics.h"
#include "engine/space/renderer.h"
#include "engine/space/round_colliders.h"
#include "engine/space/screen.h"
#include "engine/space/space_forms.h"
#include "engine/stage/animation.h"
#include "engine/stage/animator.h"
#include "engine/stage/bodies.h"
#include "engine/stage/graphics.h"
#include "engine/stage/light.h"
#include "engine/stage/loaded_scenes.h"
#include "engine/stage/particle_system.h"
#include "engine/stage/quality_settings.h"
#include "engine/stage/render_settings.h"
#include "engine/tween/tweens.h"
#include "engine/ui/controls/color_tint.h"
#include "engine/ui/controls/popup_list.h"
#include "engine/ui/controls/progress_bar.h"
#include "engine/ui/controls/push_button.h"
#include "engine/ui/controls/scroll_bar.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/lists/center_on_child.h"
#include "engine/ui/lists/child_layout.h"
#include "engine/ui/lists/drag_forwarder.h"
#include "engine/ui/lists/drag_item.h"
#include "engine/ui/lists/drop_area.h"
#include "engine/ui/lists/endless_list.h"
#include "engine/ui/lists/grid.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/lists/table_layout.h"
#include "engine/ui/motion/sprite_animation.h"
#include "engine/ui/motion/transition.h"
#include "engine/ui/motion/transition_trigger.h"
#include "engine/ui/motion/transitions.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/texts/localization.h"
#include "engine/ui/texts/localized_text.h"
#include "engine/ui/texts/typewriter.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/touches/hand.h"
#include "engine/ui/touches/ui_camera.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/anchors.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/spring_mover.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/ui/widgets/texture_picture.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/ui/widgets/ui_tools.h"
#include "engine/ui/widgets/widget.h"
#include "engine/urls/url_request.h"

namespace engine {

// An enumeration that scripts know by its own name.
template <class Enum>
requires std::is_enum_v<Enum>
void describe(Class<Enum> c) {
  for (auto& each : enumConstants<Enum>()) c.constant(std::string(each.name).c_str(), each.number);
}

void addEngineClasses() {
  auto& classes = the<Classes>();
  classes.add<ScriptLog, Time, Application, Preferences, UrlRequest>();
  classes.add<Texture, Shader, Atlas, Font, TemplateAsset>();
  classes.add<Node, Component>();
  classes.add<Physics, Collider, BoxCollider, SphereCollider, CapsuleCollider, MeshCollider>();
  classes.add<Camera, Material, Renderer, MeshRenderer, SkinnedMeshRenderer, Mesh, RenderTexture>();
  classes.add<Light, RigidBody, CharacterController, QualitySettings>();
  classes.add<Input, Screen, Rect, Assets, AssetPackage, TextAsset>();
  classes.extend<Texture, &describeDrawing>();
  classes.extend<RenderTexture, &describeDrawing>();
  classes.extend<Camera, &describeDrawing>();
  classes.add<Platform, Reachability, Key, Space, CameraClears, LightType, SleepTimeout, BlendWeights>();
  classes.add<AnimationBlendMode, QueueMode, PlayMode, WrapMode, Tween::Loop, PathMode, PathType, RotateMode, Ease>();
  classes.add<Animator, Animation, AnimationClip, AnimationState, ParticleSystem, ParticleRenderer>();
  classes.add<LoadedScenes, LoadedScene, AsyncOperation, SceneLighting, RenderSettings>();
  classes.add<Tween, Sequence, Tweens>();
  classes.add<Widget, Panel, Picture, Sprite, TexturePicture, UiRoot, UiTools, SpringMover, Anchors>();
  classes.add<AudioClip, AudioSource>();
  classes.add<UiEvents, UiCamera, EventListener, Hand>();
  classes.add<Label, TextLayout, Localization, LocalizedText, Typewriter>();
  classes.add<Transition, AlphaTransition, WidthTransition, HeightTransition, PositionTransition, RotationTransition,
              ScaleTransition, TransitionTrigger, SpriteAnimation>();
  classes.add<ProgressBar, Slider, ScrollBar, TextField, Toggle, ColorTint, PushButton, PopupList>();
  classes
      .add<ScrollView, DragForwarder, ChildLayout, Grid, TableLayout, EndlessList, CenterOnChild, DragItem, DropArea>();
}

}  // namespace engine
