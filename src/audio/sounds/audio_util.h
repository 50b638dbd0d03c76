#pragma once
#include <string>
#include <string_view>

#include "engine/values/json.h"

namespace client {

class AttackVO;

// The table "sound", the player's settings as they act on the sounds, and the sounds that client code knows by name.
struct AudioUtil {
  // When a sound starts, its level decides what becomes of those of lower levels.
  enum Level {
    LEVEL_SCENE = 1,    // music
    LEVEL_SCENE_SOUND,  // ambient
    LEVEL_FIGHT,
    LEVEL_WINDOW,
    LEVEL_EVENT,
    LEVEL_PRIVATE_SOUND,
    LEVEL_NPC_TALK,
  };
  // The volumes to which sounds of lower levels fade.
  static constexpr float FIGHT_SOUND = 0.8f, UI_SOUND = 0.5f, EVENT_SOUND = 0.5f, NPC_TALK_SOUND = 1.2f;

  // ---- the table

  static Json getAudioConfig();
  static std::string getFileNameById(std::string_view id);  // empty when missing
  static int getLevelById(std::string_view id);             // 0 when missing

  // ---- the player's settings

  float bgSoundVolumn = 1;       // the factor of the music
  float otheroundVolumn = 1;     // and of all other sounds; 0 while they are switched off
  bool isFirstEnterGame = true;  // the first scene's music waits for the settings

  void SettingMusic();  // takes the volumes from SettingData, then updates the music
  void updateMusic();
  static void setAllMute(bool isMute);

  // ---- sounds by name

  static void playClickBtnSound() { play("ui_btn_1"); }
  static void biaoqianClickBtnSound() { play("ui_label_1"); }  // for a tab
  static void playBeginClickBtnSound(const std::string& fileName);
  static void playLevelUp() { play("lv_up"); }
  static void playFinishTask(bool isFinish) { play(isFinish ? "f_task" : "a_task"); }
  static void playMountLvlUp() { play("mount_lvlup"); }
  static void playPetSkillGet() { play("pet_skillget"); }
  static void playPetSoulUp() { play("pet_soulup"); }
  static void playPetSkill(std::string_view skillId) { play(skillId); }
  static void playWorldBossSound(std::string_view id);  // only one of the effects has a sound
  static void injury(const AttackVO& data);             // for a hit; only one skill has a sound

  static void beforeSceneChange();
  static void updateOpenUIBgSound();
  static void updateCloseUIBgSound();

 private:
  static void play(std::string_view id);
  void updateMusicItem();
};

}  // namespace client
