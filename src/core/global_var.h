#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/objects/callback.h"
#include "engine/objects/object.h"
#include "engine/objects/services.h"
#include "engine/values/nil_until_set.h"

namespace engine {
class BoxCollider;
}

namespace client {

class CoolDownManager;
class FightControl;
class GameWorld;
class RolePlayer;
class ThingContainer;

// What many parts of the client and the scripts read without passing it around.
struct GlobalVar : OneOfAKind {
  static constexpr float SCALE_2DTo3D_MODEL = 0.010000000707805157f;
  static constexpr float SCALE_3DTo2D_MODEL = 100;
  static constexpr float SCENE_UI_SCALE = 0.01f;
  static constexpr double FIGHT_VALUE = 49.97999954223633;
  static constexpr int WIN_WIDTH = 920;
  static constexpr int WIN_HEIGHT = 550;
  static constexpr int TITLE_X = 403;
  static constexpr int TITLE_Y = 20;
  static constexpr int MAP_WIN_WIDTH = 1136;  // the size for which the screens were designed
  static constexpr int MAP_WIN_HEIGHT = 640;
  static constexpr int BUTTON_WIDTH = 104;
  static constexpr int BUTTON_HEIGHT = 50;
  static constexpr int DEFAULT_BUTTON_WIDTH = 117;
  static constexpr int DEFAULT_BUTTON_HEIGHT = 45;
  static constexpr int UI_PLAYER_LAYER = 10;

  // ---- the game world: these are null outside it

  Ref<GameWorld> gameWorld;
  Ref<RolePlayer> player;
  Ref<ThingContainer> thingContainer;  // the objects of the current scene
  Ref<CoolDownManager> coolManager;
  Ref<BoxCollider> mapClickCollider;  // receives taps on the ground

  // ---- time

  int ping = 0;         // milliseconds from a heartbeat to the next packet
  int cur_tick = 0;     // the server's time in seconds, also between heartbeats
  int server_tick = 0;  // as the last heartbeat told it

  // ---- the screen

  float scaleRatio = 1;  // from the design size to the real screen
  float winScale = 1;
  float fullScreenWidth = 1;
  float fullScreenHeight = 1;
  int trueWidth = 0;
  int trueHeight = 0;
  float ScaleToElse = 0;
  bool isFullWindow = false;
  bool isShow = true;
  int fps = 60;
  int LESS_FPS = 8;  // below this frame rate the client shows fewer effects
  int MIDDLE_FPS = 16;

  // ---- what the player does

  Ref<FightControl> fight;
  Callback<void()> setBasicSkill;  // set with `fight`: makes the basic attack the current skill
  int64_t selectedId = 0;          // role id of the target
  int64_t lastAttackSelfId = 0;    // role id of whoever last attacked the own player
  bool hooking = false;            // whether auto-battle is on
  bool canHook = true;
  bool isMovingCam = false;   // a script moves the camera
  bool isDramaing = false;    // a scripted scene plays
  bool isMoveBorder = false;  // the joystick led to the edge of the walkable ground
  NilUntilSet<std::vector<glm::vec2>> allPlayerWalkingPath;
  NilUntilSet<std::vector<glm::vec2>> playerWalkingPath;  // as last told to the server; the pet follows it
  bool canPetMove = false;
  bool canBeautyMove = false;
};
void describe(Class<GlobalVar> c);  // higher rooms add the members of their own classes

}  // namespace client
