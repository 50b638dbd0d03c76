#pragma once
#include "engine/assets/audio_clip.h"

namespace engine {

// The device has no microphone, but a sound can stand in for one: each recording then hears that sound from its start.
class Microphone {
 public:
  void feed(AudioClip* sound) { fed_ = sound; }  // a sound that is heard in place of the Application's file

  // A silent clip of one channel and the full length. Null without a microphone.
  AudioClip* start(int seconds, int frequency);
  void stop();  // the clip now holds what was heard meanwhile

 private:
  AudioClip* standIn();

  Ref<AudioClip> fed_, fromFile_;
  Ref<AudioClip> heard_, recording_;  // while it records
  double began_ = 0;
};

}  // namespace engine
