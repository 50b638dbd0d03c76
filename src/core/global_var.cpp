/*
 * Lays the shared game state open to scripts, as constants, fields and one method. Scripts find
 * each member by the string given here, so a C++ member can be renamed as long as its string stays
 * the same. The two headers besides the class binding give the full types of the cooldown manager
 * and the click collider, which the struct's own header only declares.
 */
#include "core/global_var.h"

#include "core/timers/cool_down_manager.h"
#include "engine/classes/class.h"
#include "engine/space/box_collider.h"

namespace client {

// Binds only what this level knows. The world, the player, the scene's objects and the fight
// control are left out, as their classes belong to higher rooms, which add those members
// themselves.
void describe(Class<GlobalVar> c) {
  // Constants are handed over by value, while fields are bound by member pointer. The basic skill
  // callback is wrapped in a lambda that looks it up in the object at each call, so scripts run
  // whichever callback is set at that moment.
  c.constructor<>()
      .constant("SCALE_2DTo3D_MODEL", GlobalVar::SCALE_2DTo3D_MODEL)
      .constant("SCALE_3DTo2D_MODEL", GlobalVar::SCALE_3DTo2D_MODEL)
      .constant("SCENE_UI_SCALE", GlobalVar::SCENE_UI_SCALE)
      .constant("FIGHT_VALUE", GlobalVar::FIGHT_VALUE)
      .constant("WIN_WIDTH", GlobalVar::WIN_WIDTH)
      .constant("WIN_HEIGHT", GlobalVar::WIN_HEIGHT)
      .constant("TITLE_X", GlobalVar::TITLE_X)
      .constant("TITLE_Y", GlobalVar::TITLE_Y)
      .constant("MAP_WIN_WIDTH", GlobalVar::MAP_WIN_WIDTH)
      .constant("MAP_WIN_HEIGHT", GlobalVar::MAP_WIN_HEIGHT)
      .constant("BUTTON_WIDTH", GlobalVar::BUTTON_WIDTH)
      .constant("BUTTON_HEIGHT", GlobalVar::BUTTON_HEIGHT)
      .constant("DEFAULT_BUTTON_WIDTH", GlobalVar::DEFAULT_BUTTON_WIDTH)
      .constant("DEFAULT_BUTTON_HEIGHT", GlobalVar::DEFAULT_BUTTON_HEIGHT)
      .constant("UI_PLAYER_LAYER", GlobalVar::UI_PLAYER_LAYER)
      .field<&GlobalVar::coolManager>("coolManager")
      .field<&GlobalVar::mapClickCollider>("mapClickCollider")
      .field<&GlobalVar::ping>("ping")
      .field<&GlobalVar::cur_tick>("cur_tick")
      .field<&GlobalVar::server_tick>("server_tick")
      .field<&GlobalVar::scaleRatio>("scaleRatio")
      .field<&GlobalVar::winScale>("winScale")
      .field<&GlobalVar::fullScreenWidth>("fullScreenWidth")
      .field<&GlobalVar::fullScreenHeight>("fullScreenHeight")
      .field<&GlobalVar::trueWidth>("trueWidth")
      .field<&GlobalVar::trueHeight>("trueHeight")
      .field<&GlobalVar::ScaleToElse>("ScaleToElse")
      .field<&GlobalVar::isFullWindow>("isFullWindow")
      .field<&GlobalVar::isShow>("isShow")
      .field<&GlobalVar::fps>("fps")
      .field<&GlobalVar::LESS_FPS>("LESS_FPS")
      .field<&GlobalVar::MIDDLE_FPS>("MIDDLE_FPS")
      .field<&GlobalVar::selectedId>("selectedId")
      .field<&GlobalVar::lastAttackSelfId>("lastAttackSelfId")
      .field<&GlobalVar::hooking>("hooking")
      .field<&GlobalVar::canHook>("canHook")
      .field<&GlobalVar::isMovingCam>("isMovingCam")
      .field<&GlobalVar::isDramaing>("isDramaing")
      .field<&GlobalVar::isMoveBorder>("isMoveBorder")
      .field<&GlobalVar::playerWalkingPath>("playerWalkingPath")
      .field<&GlobalVar::canPetMove>("canPetMove")
      .field<&GlobalVar::canBeautyMove>("canBeautyMove")
      .method<[](GlobalVar& global) { global.setBasicSkill(); }>("setBasicSkill");
}

}  // namespace client
