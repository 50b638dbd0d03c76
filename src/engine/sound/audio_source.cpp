/*
 * Works out from the clock what a source would play, with nothing to update in between. `play`
 * stores a place in the clip and the time when it counts, and `position` derives the present place
 * from these, the pitch and the loop. Whatever changes pitch or loop must call `rebase` first, or
 * the new setting would also apply to the past. An end isn't recorded: `position` is just empty
 * from then on.
 */
#include "engine/sound/audio_source.h"

#include <algorithm>
#include <cmath>

#include "engine/classes/class.h"
#include "engine/clock.h"
#include "engine/scenes/scenes.h"

namespace engine {

std::vector<AudioSource*> AudioSource::all() {
  std::vector<AudioSource*> sources;
  for (auto& root : the<Scenes>().roots()) {
    for (AudioSource* source : root->getBelow<AudioSource>(true)) sources.push_back(source);
  }
  return sources;
}

void AudioSource::setClip(AudioClip* clip) {
  // Setting the same clip again lets it play on.
  if (!clip_ || clip_ != clip) stop();
  clip_ = clip;
}

// NaN fails the comparison and gives 0.
void AudioSource::setVolume(float volume) { volume_ = volume > 0 ? std::min(volume, 1.0f) : 0; }

void AudioSource::setPitch(float pitch) {
  // After 2 seconds at pitch 1 the place is 2. With pitch 2 it is 4 one second later; without this
  // step it would jump to 6.
  rebase();
  pitch_ = std::isfinite(pitch) && pitch > 0 ? pitch : 0;
}

void AudioSource::setLoop(bool loop) {
  // A clip of 3 seconds that has looped for 7 is at 1, and plays from there to its end once the
  // loop is off.
  rebase();
  loop_ = loop;
}

void AudioSource::play(double delay) {
  // A delay puts `since` into the future. Negative ones and NaN count as 0.
  if (running()) playing_ = {0, the<Clock>().seconds() + (delay > 0 ? delay : 0)};
}

void AudioSource::onEnable() {
  if (playOnEnable) play();
}

std::optional<double> AudioSource::position() const {
  if (!playing_ || !clip_ || clip_->frames() == 0) return {};
  // While the source waits, the elapsed time is negative and held at 0, so it stays at its
  // starting place.
  double position = playing_->position + std::max(the<Clock>().seconds() - playing_->since, 0.0) * pitch_;
  if (loop_) return std::fmod(position, clip_->length());
  return position < clip_->length() ? std::optional(position) : std::nullopt;
}

// What has been played so far stays as it was, whatever changes now.
void AudioSource::rebase() {
  auto reached = position();
  if (!reached) return stop();
  // A start still ahead is kept: with `since` at 15, a change at 12 leaves it at 15.
  playing_ = {*reached, std::max(playing_->since, the<Clock>().seconds())};
}

// `play` is listed twice, since a member pointer doesn't carry the default delay.
void describe(Class<AudioSource> c) {
  c.base<Component>()
      .classMethod<&AudioSource::all>("all")
      .enumeration<AudioSource::RollOff>("RollOff")
      .property<&AudioSource::clip, &AudioSource::setClip>("clip")
      .property<&AudioSource::volume, &AudioSource::setVolume>("volume")
      .property<&AudioSource::pitch, &AudioSource::setPitch>("pitch")
      .property<&AudioSource::loop, &AudioSource::setLoop>("loop")
      .field<&AudioSource::mute>("mute")
      .field<&AudioSource::playOnEnable>("playOnEnable")
      .field<&AudioSource::rollOff>("rollOff")
      .field<&AudioSource::minDistance>("minDistance")
      .field<&AudioSource::maxDistance>("maxDistance")
      .field<&AudioSource::dopplerLevel>("dopplerLevel")
      .property<&AudioSource::isPlaying>("isPlaying")
      .property<&AudioSource::time>("time")
      .method<[](AudioSource& source) { source.play(); }, &AudioSource::play>("play")
      .method<&AudioSource::stop>("stop");
}

}  // namespace engine
