#include "audio/sounds/audio_item.h"
#include "audio/sounds/audio_manager.h"
#include "audio/sounds/audio_util.h"
#include "records/role/setting_data.h"
#include "small_world.h"
#include "sound_files.h"
#include "waiting.h"

using namespace client;

namespace {

using WorldMusic = SmallWorld;

TEST_F(WorldMusic, StartsWithASceneAndComesBackAfterDucking) {
  content[table("sound")] = R"({"10200": {"fileName": "tune", "level": 1}, "click": {"fileName": "tune", "level": 4}})";
  content["ArtResources/Audio/tune.wav"] = soundFile(std::vector<float>(800), SoundFormat::wav);
  addScene(10200);
  enter();
  the<SettingData>().musicVolume = 1;
  the<AudioUtil>().SettingMusic();
  changeScene(10200);
  arrive();
  auto& sounds = the<AudioManager>();
  auto awaitSound = [&](std::string_view key) {
    waitUntil([&] { return sounds.isPlaying(key); }, [] { passFrames(1, 0); });
  };
  awaitSound(AudioManager::musicKey);
  const AudioSource& music = sounds.GetAudioItem(AudioManager::musicKey)->source();

  sounds.play("click", false);
  awaitSound("click");
  passFrames(8 * 30);
  EXPECT_FLOAT_EQ(music.volume(), 0.5);
  passFrames(10 * 30);
  EXPECT_FLOAT_EQ(music.volume(), 1);
}

}  // namespace
