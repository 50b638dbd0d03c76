#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/assets/audio_clip.h"

namespace client {

// Turns clips into samples that are whole numbers, and back. Without samples there is no clip.
struct AudioClipConverter {
  static std::vector<int16_t> AudioClipToShorts(AudioClip& clip, float gain);  // clipped, then cut toward zero
  static AudioClip* ShortsToAudioClip(std::span<const int16_t> samples, int channels, int frequency, float gain);
  // Decodes µ-law and makes the clip in one pass.
  static AudioClip* MuLawToAudioClip(std::string_view codes, int channels, int frequency, float gain);

  // Silence is 127.
  static std::vector<uint8_t> AudioClipToBytes(AudioClip& clip);
  static AudioClip* BytesToAudioClip(std::span<const uint8_t> samples, int channels, int frequency, float gain);
};

}  // namespace client
