#pragma once
#include "engine/assets/audio_clip.h"

namespace engine {

// There is none, unless a sound stands in for it: each recording then hears that sound from its start.
class Microphone {
 public:
  void feed(AudioClip* sound) { fed_ = sound; }  // goes before the file that the Application names

  // A silent clip of one channel and the full length. None without a microphone.
  AudioClip* start(int seconds, int frequency);
  void stop();  // the clip now holds what was heard meanwhile

 private:
  AudioClip* standIn();

  Ref<AudioClip> fed_, fromFile_;
  Ref<AudioClip> heard_, recording_;  // while it records
  double began_ = 0;
};

}  // namespace engine
