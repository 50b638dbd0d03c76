#pragma once
#include <string>

#include "engine/scenes/component.h"

namespace engine {

enum class WrapMode { once, loop, pingPong, clampForever };  // all but the first play until they are stopped
// With one clip there is nothing to blend or to queue; scripts may name these all the same.
enum class AnimationBlendMode { blend, additive };
enum class QueueMode { completeOthers, playNow };
enum class PlayMode { stopSameLayer, stopAll };

struct AnimationClip : Object {
  std::string name;
  float length = 0;  // seconds
  WrapMode wrapMode = WrapMode::once;
};

// How far an animation has come with its clip.
struct AnimationState : Object {
  float time = 0;  // seconds since it began, over all laps
  float speed = 1;
  AnimationBlendMode blendMode = AnimationBlendMode::blend;
};

// Plays one clip in game time, from its beginning whenever its node is switched on.
class Animation : public Component {
 public:
  AnimationClip clip;
  AnimationState state;
  bool playOnEnable = true;
  std::string templateFile;  // for the log

  void play();
  void stop();
  bool isPlaying() const { return playing_ && running(); }

  void onEnable() override;
  void onFrame() override;
  void onDisable() override { stop(); }

 private:
  bool playing_ = false;
};

void describe(Class<AnimationClip> c);
void describe(Class<AnimationState> c);
void describe(Class<Animation> c);

}  // namespace engine
