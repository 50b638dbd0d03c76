#pragma once
#include <string>
#include <string_view>

#include "engine/assets/audio_clip.h"
#include "records/chat/band_mode.h"

namespace client {

// The body of a voice message, which other players' clients decode: the gzip of one µ-law byte for each sample of the
// whole clip, and nothing else.
struct AudioClipCompressor {
  static constexpr size_t mostSamples = 8 << 20;

  static std::string CompressAudioClip(AudioClip& clip, float gain = 1);
  // None for a body without samples. Throws for one that is damaged or has too many.
  static AudioClip* DecompressAudioClip(std::string_view data, int channels, BandMode mode, float gain = 1);
};

}  // namespace client
