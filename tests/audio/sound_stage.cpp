#include "sound_stage.h"

#include <algorithm>
#include <cmath>

#include "audio/sounds/audio_item.h"
#include "audio/sounds/audio_manager.h"
#include "core/application/game_manager.h"
#include "engine/device/application.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "engine/urls/url_transport.h"
#include "packing/package_writer.h"
#include "resources/resource_manager.h"
#include "script_texts.h"
#include "sound_files.h"
#include "tests/answer_from_disk.h"
#include "tests/client_start.h"
#include "tests/run_script.h"

using namespace client;

namespace {

constexpr const char* soundTable = R"({
  "1": {"fileName": "long", "level": 1}, "2": {"fileName": "other", "level": 1},
  "fight": {"fileName": "short", "level": 3}, "window": {"fileName": "short", "level": 4},
  "event": {"fileName": "long", "level": 5}, "private": {"fileName": "short", "level": 6},
  "talk": {"fileName": "short", "level": 7},
  "late": {"fileName": "short", "level": 3, "delay_time": "15", "speed": 0.5},
  "placed": {"fileName": "short", "level": 3, "px": 1.5, "py": 2},
  "no level": {"fileName": "short"}, "missing": {"fileName": "missing", "level": 3},
  "sceneSound": {"1": [{"fileName": "other", "level": 2, "px": 2.5, "py": 3.5, "maxDistance": 900},
                       {"fileName": "other", "level": 2, "px": 2, "py": 4, "maxDistance": 900},
                       {"fileName": "other", "level": 2, "px": 7, "py": 8}, 5]}})";

}  // namespace

SoundStage::SoundStage() {
  the<Application>().packageStore = folder.path();
  for (auto [name, seconds] : {std::pair{"long", 25}, {"other", 2}, {"short", 2}}) {
    writePackage(folder / (std::string("vhResources/artresources/audio/") + name + ".ab"),
                 {{"sound.wav", soundFile(tone(44, seconds, 100), SoundFormat::wav, 100)}});
  }
  the<UrlTransport>().script = answerFromDisk;
  listAllScriptClasses();
  setScriptTexts({{"System.Main", "function Main() end"},
                  {"lang", "105144 = Nothing was recorded"},
                  {"errorCode", ""},
                  {"toolIcon", ""},
                  {"common", "{}"},
                  {"sound", soundTable}});
  ResourceManager::Instance();
  GameManager::Instance().Init();
  camera = &the<Scenes>().make("Main Camera");
  camera->add<Camera>();
  the<AudioManager>().init();
}

void SoundStage::run(const std::string& script) { runScript(script); }

void SoundStage::arrive() { passFrames(8, 0); }

void SoundStage::play(const std::string& id, bool isScene) {
  the<AudioManager>().play(id, isScene);
  arrive();
}

// In frames that fall between the steps of fades.
void SoundStage::pass(double seconds) { passFrames(int(std::lround(seconds * 20)), 0.050001); }

AudioSource& SoundStage::source(std::string_view key) { return the<AudioManager>().GetAudioItem(key)->source(); }

float SoundStage::heard(std::string_view key) {
  return the<AudioManager>().isPlaying(key) && !source(key).mute ? source(key).volume() : 0;
}

size_t SoundStage::clips() {
  return std::ranges::count_if(the<Assets>().living(), [](Asset* asset) { return dynamic_cast<AudioClip*>(asset); });
}
