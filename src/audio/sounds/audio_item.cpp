#include "audio/sounds/audio_item.h"

#include <algorithm>
#include <utility>

#include "audio/sounds/audio_util.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "records/role/setting_data.h"

namespace client {
namespace {
constexpr double fadeStepSeconds = 0.1, fadeOutSeconds = 1;
}

AudioSource& AudioItem::source() {
  if (!source_) source_ = &node().add<AudioSource>();
  return *source_;
}

void AudioItem::dispose() {
  if (source_) source_->destroy();
  destroy();
}

// ---- playing

void AudioItem::play() {
  cancelCall(own<&AudioItem::delayPlay>());
  if (data) source().setPitch(data->speed);
  if (data && data->delay_time > 0) return callLater(own<&AudioItem::delayPlay>(), data->delay_time);
  source().play();
}

void AudioItem::Stop() {
  cancelCall(own<&AudioItem::delayPlay>());
  source().stop();
}

bool AudioItem::isPlaying() const {
  return (source_ && source_->isPlaying()) || isWaiting(own<&AudioItem::delayPlay>());
}

// ---- muting

void AudioItem::setMute(Mute mute) {
  if (mute == Mute::no) cancelCall(own<&AudioItem::muteMusic>());
  if (mute != Mute::yes || mute_ == Mute::no) mute_ = mute;
  source().mute = mute_ != Mute::no;
  endUnheardFadeOut();
}

// ---- fading

void AudioItem::fade(float volume) {
  if (volume == 0 && source().volume() == 0) {
    endVolumn_ = 0;
    setVolume(0);
    return setMute(Mute::yes);
  }
  volume = checkSound(volume);
  volume > endVolumn_ ? countUpTo(volume) : countDownTo(volume);
}

void AudioItem::fadeOut() {
  countDownTo(0);
  callLater(own<&AudioItem::muteMusic>(), fadeOutSeconds);
}

float AudioItem::checkSound(float volume) const {
  if (!data) return volume;
  return volume * (data->isMusic() ? the<AudioUtil>().bgSoundVolumn : the<AudioUtil>().otheroundVolumn);
}

bool AudioItem::isSwitchedOff() const { return isMusic() && !the<SettingData>().isOpenMusic; }

void AudioItem::countUpTo(float volume) {
  if (!isSwitchedOff()) beginFade(volume, own<&AudioItem::up>());
}

void AudioItem::countDownTo(float volume) { beginFade(volume, own<&AudioItem::down>()); }

// A sound is unmuted to be faded in or to another volume, but not to be faded out.
void AudioItem::beginFade(float volume, Callback<void()> step) {
  if (mute_ == Mute::forVoice || volume == 0) {
    cancelCall(own<&AudioItem::muteMusic>());
  } else {
    setMute(Mute::no);
  }
  endVolumn_ = volume;
  if (step_ && step_ != step) cancelCall(step_);
  step_ = std::move(step);
  callLater(step_, fadeStepSeconds, fadeStepSeconds);
  endUnheardFadeOut();
}

// What is muted while it fades out is silent at once: else the rest of the fade is heard when it is unmuted.
void AudioItem::endUnheardFadeOut() {
  if (source().mute && step_ && endVolumn_ == 0) setVolume(0);
}

void AudioItem::up() {
  float next = source().volume() + rate;
  next < endVolumn_ ? source().setVolume(next) : setVolume(endVolumn_);
}

// A target above the volume is reached in one step, but music that is switched off never gets louder.
void AudioItem::down() {
  float volume = source().volume(), next = volume - rate;
  if (next > endVolumn_) return source().setVolume(next);
  setVolume(isSwitchedOff() ? std::min(volume, endVolumn_) : endVolumn_);
}

void AudioItem::setVolume(float volume) {
  cancelCall(std::exchange(step_, nullptr));
  source().setVolume(volume);
}

}  // namespace client
