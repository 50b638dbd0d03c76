#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "engine/objects/callback.h"

namespace engine {
class Node;
class Tween;
}  // namespace engine

namespace client {

// What carries the root of a living actor along: one slide, rush or jump at a time. Who slides or rushes counts as
// being at the target at once, and the root follows; who jumps gets there with the root. What a motion's end means for
// the actor's place and action is up to `AnimalPlayer::endMotion`.
class Motion {
 public:
  enum Kind { none, slide, rush, jump };

  Kind kind() const;

  // Each takes the place of the motion before, from where the root is.
  Tween& slideTo(glm::vec2 point, Node& root, float seconds);
  void rushTo(glm::vec2 point, Node& root, float seconds, const Callback<void()>& arrived);
  void jumpTo(glm::vec2 point, Node& root, int step, float height, const Callback<void()>& landed);
  static bool isJumpStep(int step);  // from 1 to 4
  void stop();                       // leaves the root where it is

  glm::vec2 target{0};  // of the present motion
  int jumpStep = 0;     // of the last jump

  // Scripts also set it without a jump. Speeds that come meanwhile count from its end on.
  bool isJumping = false;
  std::optional<double> speedAfterJump;

 private:
  void begin(Kind kind, glm::vec2 point, Tween& tween);

  Kind kind_ = none;
  Ref<Tween> tween_;
};

}  // namespace client
