#include "app/script_classes.h"

#include "actors/actor_classes.h"
#include "app/app_classes.h"
#include "audio/audio_classes.h"
#include "combat/combat_classes.h"
#include "core/core_classes.h"
#include "core/scripts/lua_binder.h"
#include "engine/loop/engine_classes.h"
#include "engine/objects/services.h"
#include "features/feature_classes.h"
#include "net/net_classes.h"
#include "records/record_classes.h"
#include "resources/resource_classes.h"
#include "ui/ui_classes.h"
#include "world/world_classes.h"

namespace client {
namespace {

using Bindings = std::vector<LuaBinder::Binding>;

void list(Bindings& bindings, const char* table, std::initializer_list<const char*> names) {
  for (const char* name : names) bindings.push_back({name, table});
}

void listImmediate(Bindings& now) {
  list(now, nullptr, {"ScriptLog", "LuaLooper"});
  list(now, nullptr,
       {"UiRoot",        "UiCamera",       "UiEvents",   "Localization", "UiTools",    "TextLayout",
        "EventListener", "EndlessList",    "PushButton", "ColorTint",    "Widget",     "Label",
        "Toggle",        "TexturePicture", "Sprite",     "ProgressBar",  "Slider",     "Grid",
        "TextField",     "Panel",          "ScrollView", "ScrollBar",    "Transition", "TransitionTrigger",
        "Atlas",         "Font",           "Anchors"});
  list(now, nullptr,
       {"BehaviourDelegate",
        "GameManager",
        "NetworkManager",
        "ResourceManager",
        "ResourceCommon",
        "ResourceType",
        "UIRefRoot",
        "RenderUtil",
        "RuntimeEnvironment",
        "PlatformUtility",
        "RenderUtility",
        "AudioManager",
        "SettingData",
        "WinParam",
        "PlayerData",
        "HookControl",
        "UpdateResourceBackground",
        "FilterText",
        "PopupUtil",
        "SDKInterface",
        "ModuleConfig",
        "LuaUtil",
        "DownLoadImage"});
  list(now, "Engine",
       {"Component",       "Node",           "Camera",         "AudioSource",    "Application", "Texture",
        "Shader",          "TemplateAsset",  "Renderer",       "UrlRequest",     "Screen",      "AudioClip",
        "AssetPackage",    "TextAsset",      "ParticleSystem", "AsyncOperation", "Rect",        "Input",
        "QualitySettings", "RenderSettings", "Assets",         "Preferences",    "Platform",    "Reachability",
        "LoadedScenes",    "BoxCollider"});
  list(now, "Quellin", {"Util",        "ConfigManager", "FactionVo",   "GlobalVar",    "TeamVo",  "WorldMapUtil",
                        "ModelObject", "ModelEffect",   "ModelWidget", "Mount",        "Wing",    "UserWeapon",
                        "UserPlayer",  "RolePlayer",    "ExitData",    "ExitEffect",   "BaseVo",  "AnimationListener",
                        "MapConfig",   "FuBenUtil",     "MainWinUtil", "ToolIconUtil", "FriendVO"});
}

void listDeferred(Bindings& later) {
  list(later, nullptr,
       {"HookUtil",  "RoleData", "UsData",     "AnData",    "ThingData",   "ThingPlayer", "AnimalPlayer",
        "ThingUtil", "EquipVO",  "MoneyData",  "TeamMemVo", "MinMapPoint", "SkillListVO", "SkillDataCenter",
        "ToolVO",    "PropsVO",  "ToolBaseVO", "MoreUtil",  "AutoRouteVO", "FlauntSendVO"});
  list(later, nullptr,
       {"PopupList",       "RichUtility",      "CenterOnChild",      "Typewriter",         "AlphaTransition",
        "WidthTransition", "HeightTransition", "RotationTransition", "PositionTransition", "ScaleTransition",
        "ArcScrollView",   "UIDragDropItemEx", "SpringMover",        "SpriteAnimation",    "VoiceSetUtil",
        "HolySoldierVO",   "chatMsgData",      "VoiceMsgVO",         "DragItem",           "ChatSendVO",
        "ScData",          "MarryUtil"});
  list(later, "Quellin", {"ModelFollower"});
  list(later, "Engine",
       {"CameraClears", "Collider", "Animator", "Time", "Light", "Material", "LightType", "SleepTimeout", "Key",
        "SkinnedMeshRenderer", "Space", "AnimationBlendMode", "QueueMode", "PlayMode", "WrapMode", "Physics",
        "TableLayout"});
  list(later, "Tween", {"Tweens", "Tween", "Sequence", "Loop", "PathMode", "PathType", "RotateMode", "Ease"});
  list(later, "Engine",
       {"MeshRenderer", "MeshCollider", "SphereCollider", "CharacterController", "CapsuleCollider", "Animation",
        "AnimationClip", "AnimationState", "BlendWeights", "RenderTexture", "RigidBody"});
}

}  // namespace

void listScriptClasses() {
  addEngineClasses();
  addCoreClasses();
  addResourceClasses();
  addNetClasses();
  addRecordClasses();
  addUiClasses();
  addActorClasses();
  addWorldClasses();
  addCombatClasses();
  addAudioClasses();
  addFeatureClasses();
  addAppClasses();

  listImmediate(the<LuaBinder>().immediate);
  listDeferred(the<LuaBinder>().deferred);
}

}  // namespace client
