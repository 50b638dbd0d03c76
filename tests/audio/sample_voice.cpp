#include <gtest/gtest.h>

#include <algorithm>

#include "audio/sounds/audio_item.h"
#include "audio/sounds/audio_manager.h"
#include "audio/sounds/audio_util.h"
#include "audio/voice/voice_chat.h"
#include "core/application/game_manager.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "net/network_manager.h"
#include "packing/content_packer.h"
#include "paths/map_config.h"
#include "program/settings.h"
#include "resources/resource_manager.h"
#include "sample/servers/game_server.h"
#include "sample_folder.h"
#include "stepping.h"
#include "temporary_folder.h"
#include "tests/client_start.h"
#include "waiting.h"

using namespace client;

TEST(SampleSound, MusicFadesInAndIsSilentWhileAVoiceComesBackFromTheServer) {
  TemporaryFolder folder;
  GameServer server;
  Stepped stepped;
  applySettings(sampleFolder / "settings.txt");
  the<RuntimeEnvironment>().checkVersion = false;
  the<Application>().packageStore = folder.path();
  packContent(sampleFolder / "content", folder / "vhResources");
  listAllScriptClasses();
  ResourceManager::Instance();
  GameManager::Instance().Init();
  the<Scenes>().make("Main Camera");
  auto& sounds = the<AudioManager>();

  the<MapConfig>().currSceneId = "1001";
  the<AudioUtil>().SettingMusic();
  AudioSource& music = sounds.GetAudioItem("sceneSound")->source();
  passUntil([&] { return music.isPlaying(); });
  passFrames(30);
  EXPECT_NEAR(music.volume(), 0.1, 0.011);

  VoiceChat::listen();
  GameManager::Instance().CallFunction("Chat.begin", {"127.0.0.1", server.port()});
  waitUntil([&] { return server.visits() > 0; });
  GameManager::Instance().CallFunction("Chat.recordOrSend", {});
  passFrames(40);
  GameManager::Instance().CallFunction("Chat.recordOrSend", {});
  waitUntil([&] { return sounds.isPlayingVioce; }, [] { NetworkManager::Instance().onFixedStep(); });
  EXPECT_TRUE(the<ScriptLog>().has("You hear a voice of 1 s"));
  AudioSource& voice = sounds.GetAudioItem("chat")->source();
  EXPECT_TRUE(voice.isPlaying() && !voice.mute && music.mute);
  EXPECT_EQ(voice.clip()->length(), 20);
  EXPECT_NEAR(std::ranges::max(voice.clip()->samples().first(8000)), 0.5, 0.1);

  passFrames(70);
  EXPECT_TRUE(!voice.isPlaying() && music.isPlaying() && !music.mute);
}
