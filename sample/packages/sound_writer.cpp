/*
 * Makes a test tone and writes samples to a sound file through libsndfile.
 */
#include "sound_writer.h"

#include <sndfile.h>

#include <cmath>
#include <numbers>
#include <stdexcept>

namespace sample {

std::vector<float> tone(double hertz, double seconds, int frequency) {
  // A part of a sample is cut off; half a second at 8,000 gives 4,000 samples.
  std::vector<float> samples(size_t(seconds * frequency));
  for (size_t i = 0; i < samples.size(); ++i) {
    samples[i] = float(std::sin(2 * std::numbers::pi * hertz * double(i) / frequency) / 2);
  }
  return samples;
}

void writeSound(const std::string& path, std::span<const float> samples, SoundFormat format, int frequency,
                int channels) {
  // Indexed by SoundFormat, so the order must be that of the enum.
  constexpr int formats[] = {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                             SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, SF_FORMAT_RAW | SF_FORMAT_ULAW};
  SF_INFO info{};
  info.samplerate = frequency;
  info.channels = channels;
  info.format = formats[int(format)];
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  // Without a file there is no handle to ask, and null gives the error of the failed opening.
  if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
  // Counts single values over all channels, not frames.
  sf_write_float(file, samples.data(), sf_count_t(samples.size()));
  sf_close(file);
}

}  // namespace sample
