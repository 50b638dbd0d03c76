#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/assets/asset.h"

namespace engine {

// A sound. A frame has one sample from -1 to 1 for each channel.
class AudioClip : public Asset {
 public:
  AudioClip() = default;
  // Samples that don't fill a last frame are dropped. Throws without channels or a frequency.
  AudioClip(std::vector<float> samples, int channels, int frequency);
  // Takes a WAV, Ogg or MP3 file. Throws for any other file, and for one that is cut short.
  void read(std::string file);

  size_t frames() const { return frames_; }
  int channels() const { return channels_; }
  int frequency() const { return frequency_; }  // frames in a second
  double length() const { return double(frames_) / frequency_; }

  // The samples, frame after frame. A sound file is decoded by the first call: playing needs only its length.
  std::span<float> samples();

 private:
  size_t frames_ = 0;
  int channels_ = 1;
  int frequency_ = 44100;
  std::string file_;  // the bytes of a sound file, until they are decoded
  std::vector<float> samples_;
};

void describe(Class<AudioClip> c);  // in sound/make_clip.cpp

}  // namespace engine
