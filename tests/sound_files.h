#pragma once
#include "engine/files/files.h"
#include "sample/packages/sound_writer.h"
#include "tests/temporary_folder.h"

using sample::SoundFormat, sample::tone;

// The bytes of a sound's file.
inline std::string soundFile(std::span<const float> samples, SoundFormat format, int frequency = 8000,
                             int channels = 1) {
  TemporaryFolder folder;
  sample::writeSound(folder / "sound", samples, format, frequency, channels);
  return engine::readFile(folder / "sound");
}
