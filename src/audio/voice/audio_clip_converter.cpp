#include "audio/voice/audio_clip_converter.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "audio/voice/mu_law.h"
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

float fromShort(int16_t sample, float gain) { return float(sample) / 32767 * gain; }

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
  auto toFloat = [gain](int16_t sample) { return fromShort(sample, gain); };
  return clipOf(convertedSamples<float>(samples, toFloat), channels, frequency);
}

AudioClip* AudioClipConverter::MuLawToAudioClip(std::string_view codes, int channels, int frequency, float gain) {
  std::array<float, 256> byCode;
  for (int code = 0; code < 256; ++code) byCode[code] = fromShort(MuLawDecoder::Decode(uint8_t(code)), gain);
  auto toFloat = [&](uint8_t code) { return byCode[code]; };
  return clipOf(convertedSamples<float>(std::span(codes), toFloat), channels, frequency);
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
