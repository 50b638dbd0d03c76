#include "engine/stage/animation.h"

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/scenes/node.h"

namespace engine {

void Animation::play() {
  if (!(clip.length > 0) && clip.wrapMode != WrapMode::once) {
    logError("The animation of \"{}\" needs a length", templateFile.empty() ? node().name : templateFile);
    clip.wrapMode = WrapMode::once;
  }
  state.time = 0;
  playing_ = true;
}

void Animation::stop() {
  state.time = 0;
  playing_ = false;
}

void Animation::onEnable() {
  if (playOnEnable) play();
}

void Animation::onFrame() {
  if (!playing_) return;
  state.time += the<Time>().delta * state.speed;
  if (clip.wrapMode == WrapMode::once && !(state.time >= 0 && state.time < clip.length)) stop();
}

void describe(Class<AnimationClip> c) {
  c.field<&AnimationClip::name>("name").field<&AnimationClip::length>("length").field<&AnimationClip::wrapMode>(
      "wrapMode");
}

void describe(Class<AnimationState> c) {
  c.field<&AnimationState::time>("time").field<&AnimationState::speed>("speed").field<&AnimationState::blendMode>(
      "blendMode");
}

void describe(Class<Animation> c) {
  c.base<Component>()
      .field<&Animation::templateFile>("templateFile")
      .field<&Animation::playOnEnable>("playOnEnable")
      .property<[](Animation& it) { return it.clip.length; },
                [](Animation& it, float length) { it.clip.length = length; }>("length")
      .property<[](Animation& it) { return it.clip.wrapMode != WrapMode::once; },
                [](Animation& it, bool loop) { it.clip.wrapMode = loop ? WrapMode::loop : WrapMode::once; }>("loop")
      .property<[](Animation& it) { return &it.clip; }>("clip")
      .property<[](Animation& it) { return &it.state; }>("state")
      .property<&Animation::isPlaying>("isPlaying")
      .method<&Animation::play>("play")
      .method<&Animation::stop>("stop");
}

}  // namespace engine
