#pragma once
#include <gtest/gtest.h>

#include "engine/sound/audio_source.h"
#include "stepping.h"
#include "temporary_folder.h"

// A client with a main camera, scripts, a table of sounds and their packages. Each sound's id says what it is.
struct SoundStage : testing::Test, Stepped {
  SoundStage();

  static void run(const std::string& script);
  static void arrive();  // until all loads have been delivered
  static void play(const std::string& id, bool isScene = false);
  static void pass(double seconds);

  static engine::AudioSource& source(std::string_view key);
  static float heard(std::string_view key);  // its volume; 0 when it is muted or doesn't play
  static size_t clips();                     // that are loaded

  TemporaryFolder folder;
  engine::Node* camera;
};
