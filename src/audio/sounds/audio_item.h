#pragma once
#include <memory>

#include "audio/sounds/audio_vo.h"
#include "engine/scenes/component.h"
#include "engine/sound/audio_source.h"

namespace client {

// One named sound of the AudioManager: a source with fades and a delayed start.
class AudioItem : public Component {
 public:
  std::shared_ptr<const AudioVo> data;  // none until a clip has arrived, and never for a voice
  bool isMusic = false;                 // obeys the music switch, also before it has a record
  bool isSceneSound = false;            // an ambient sound, which ends with its scene
  float rate = 0.05f;                   // of a fade's step

  AudioSource& source();  // added at first use
  void dispose();         // ends both

  // ---- playing

  void play();  // at the record's speed, after its delay
  void Stop();
  bool isPlaying() const;  // or waiting for its delay

  // ---- muting

  enum class Mute {
    no,
    yes,       // until the next fade
    forVoice,  // whatever fades there are
  };
  void setMute(Mute mute);  // `yes` doesn't weaken `forVoice`

  // ---- fading

  // Toward this part of the player's volume for its kind. The previous target, not the volume, decides the direction.
  void fade(float volume);
  void fadeOut();  // and mutes a second later
  void fadeIn() { countUpTo(1); }

 private:
  float checkSound(float volume) const;
  bool isSwitchedOff() const;
  void countUpTo(float volume);
  void countDownTo(float volume);
  void beginFade(float volume, Callback<void()> step);
  void up();
  void down();
  void endFade(float volume);
  void muteMusic() { setMute(Mute::yes); }
  void delayPlay() { source().play(); }

  template <auto Method>
  Callback<void()> own() const {
    return Callback<void()>::to<Method>(const_cast<AudioItem*>(this));
  }

  Ref<AudioSource> source_;
  Mute mute_ = Mute::no;
  float endVolumn_ = 0;    // the target of the last fade
  Callback<void()> step_;  // `up` or `down`, while it fades
};

}  // namespace client
