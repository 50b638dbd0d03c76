#include "audio/voice/audio_clip_converter.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/make_clip.h"
#include "engine/to_int.h"

namespace client {
namespace {

template <class To, class From, class Convert>
std::vector<To> convertedSamples(std::span<From> samples, Convert convert) {
  std::vector<To> result(samples.size());
  std::ranges::transform(samples, result.begin(), convert);
  return result;
}

AudioClip* clipOf(std::vector<float> samples, int channels, int frequency) {
  return samples.empty() ? nullptr : &makeClip("clip", std::move(samples), channels, frequency);
}

}  // namespace

std::vector<int16_t> AudioClipConverter::AudioClipToShorts(AudioClip& clip, float gain) {
  return convertedSamples<int16_t>(
      clip.samples(), [gain](float sample) { return toInt<int16_t>(std::clamp(sample * gain, -1.0f, 1.0f) * 32767); });
}

AudioClip* AudioClipConverter::ShortsToAudioClip(std::span<const int16_t> samples, int channels, int frequency,
                                                 float gain) {
  auto toFloat = [gain](int16_t sample) { return float(sample) / 32767 * gain; };
  return clipOf(convertedSamples<float>(samples, toFloat), channels, frequency);
}

std::vector<uint8_t> AudioClipConverter::AudioClipToBytes(AudioClip& clip) {
  return convertedSamples<uint8_t>(clip.samples(),
                                   [](float sample) { return toInt<uint8_t>(std::nearbyint(sample * 128) + 127); });
}

AudioClip* AudioClipConverter::BytesToAudioClip(std::span<const uint8_t> samples, int channels, int frequency,
                                                float gain) {
  auto toFloat = [gain](uint8_t sample) { return float(sample - 127) / 128 * gain; };
  return clipOf(convertedSamples<float>(samples, toFloat), channels, frequency);
}

}  // namespace client
