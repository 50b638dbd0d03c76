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
  bool isMusicItem = false;             // the one that plays the music
  bool isSceneSound = false;            // an ambient sound, which ends with its scene
  float rate = 0.05f;                   // by which each step of a fade changes the volume

  bool isMusic() const { return data ? data->isMusic() : isMusicItem; }  // obeys the player's setting for music
  AudioSource& source();                                                 // added at first use
  void dispose();                                                        // ends the source and the item

  // ---- playing

  void play();  // at the record's speed, after its delay
  void Stop();
  bool isPlaying() const;  // also while it waits for its delay

  // ---- muting

  enum class Mute {
    no,
    yes,       // until the next fade
    forVoice,  // also during fades
  };
  void setMute(Mute mute);  // `yes` doesn't weaken `forVoice`

  // ---- fading

  // Fades to `volume` times the player's setting for music or for sounds. A target above that of the last fade fades
  // up, any other down, whatever the present volume is.
  void fade(float volume);
  void setVolume(float volume);  // at once: a running fade ends
  void fadeOut();                // also mutes the sound a second later
  void fadeIn() { countUpTo(1); }

 private:
  float checkSound(float volume) const;
  bool isSwitchedOff() const;
  void countUpTo(float volume);
  void countDownTo(float volume);
  void beginFade(float volume, Callback<void()> step);
  void up();
  void down();
  void endUnheardFadeOut();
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
