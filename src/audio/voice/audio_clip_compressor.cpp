#include "audio/voice/audio_clip_compressor.h"

#include "audio/voice/audio_clip_converter.h"
#include "audio/voice/mu_law.h"
#include "engine/files/gzip.h"
#include "engine/log.h"

namespace client {

std::string AudioClipCompressor::CompressAudioClip(AudioClip& clip, float gain) {
  std::vector<int16_t> samples = AudioClipConverter::AudioClipToShorts(clip, gain);
  logInfo("压缩前大小：{}", samples.size() * 2);
  // The faintest noise gets the code of silence, which packs well.
  for (int16_t& sample : samples) sample = sample >= -5 && sample <= 5 ? 0 : sample;
  return gzip(MuLawEncoder::MuLawEncode(samples));
}

AudioClip* AudioClipCompressor::DecompressAudioClip(std::string_view data, int channels, BandMode mode, float gain) {
  if (data.empty()) return nullptr;
  const int frequency = mode == BandMode::Narrow ? 8000 : mode == BandMode::Wide ? 16000 : 4000;
  return AudioClipConverter::MuLawToAudioClip(gunzip(data, mostSamples), channels, frequency, gain);
}

}  // namespace client
