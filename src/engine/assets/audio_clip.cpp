#include "engine/assets/audio_clip.h"

#include <stdexcept>
#include <utility>

#include "engine/assets/sound_file.h"

namespace engine {

AudioClip::AudioClip(std::vector<float> samples, int channels, int frequency)
    : channels_(channels), frequency_(frequency), samples_(std::move(samples)) {
  if (channels < 1 || frequency < 1) throw std::invalid_argument("a sound needs a channel and a frequency");
  frames_ = samples_.size() / channels;
  samples_.resize(frames_ * channels);
}

void AudioClip::read(std::string file) {
  {
    SoundFile sound(file);
    frames_ = sound.frames();
    channels_ = sound.channels();
    frequency_ = sound.frequency();
  }
  file_ = std::move(file);
}

std::span<float> AudioClip::samples() {
  if (!file_.empty()) {
    constexpr size_t mostSamples = 64 << 20;
    if (frames_ > mostSamples / channels_) throw std::length_error(name + " is too long to read its samples");
    samples_ = SoundFile(file_).decode();
    file_.clear();
  }
  return samples_;
}

}  // namespace engine
