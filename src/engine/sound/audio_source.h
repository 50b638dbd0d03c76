#pragma once
#include <optional>
#include <vector>

#include "engine/assets/audio_clip.h"
#include "engine/scenes/component.h"

namespace engine {

// Plays a clip. Nothing is heard, but it knows what would be, and until when. Sounds take real time, whatever the
// game's time does, and go on while they are muted. A source stops when its node is switched off or its clip is
// unloaded.
class AudioSource : public Component {
 public:
  static std::vector<AudioSource*> all();  // in the order of the scene tree

  AudioClip* clip() const { return clip_.get(); }
  void setClip(AudioClip* clip);  // a change stops the source
  float volume() const { return volume_; }
  void setVolume(float volume);  // held to 0 … 1
  float pitch() const { return pitch_; }
  void setPitch(float pitch);  // changes the speed as well; 0 or more
  bool loop() const { return loop_; }
  void setLoop(bool loop);
  bool mute = false;
  bool playOnEnable = false;

  // How the sound gets softer between `minDistance` and `maxDistance` from the listener.
  enum class RollOff { logarithmic, linear };
  RollOff rollOff = RollOff::logarithmic;
  float minDistance = 1;
  float maxDistance = 500;
  float dopplerLevel = 1;

  void play(double delay = 0);  // from the start; it counts as playing while it waits
  void stop() { playing_.reset(); }
  bool isPlaying() const { return position().has_value(); }
  double time() const { return position().value_or(0); }  // seconds into the clip

  void onEnable() override;
  void onDisable() override { stop(); }

 private:
  std::optional<double> position() const;
  void rebase();

  struct Playing {
    double position, since;  // the place in the clip at the time `since` of the clock
  };
  std::optional<Playing> playing_;  // also after its end
  Ref<AudioClip> clip_;
  float volume_ = 1;
  float pitch_ = 1;
  bool loop_ = false;
};

void describe(Class<AudioSource> c);

}  // namespace engine
