#include "actors/living/motion.h"

#include <array>

#include "actors/model/utils.h"
#include "engine/scenes/node.h"
#include "engine/tween/tweens.h"

namespace client {
namespace {

constexpr std::array secondsOfJumpStep{1.0f, 0.77f, 1.2f, 1.87f};

glm::vec3 groundAt(glm::vec2 point, const Node& root) {
  return Utils::GetGround({point.x, root.position().y, point.y});
}

}  // namespace

Motion::Kind Motion::kind() const { return tween_ && tween_->isPlaying() ? kind_ : none; }

void Motion::begin(Kind kind, glm::vec2 point, Tween& tween) {
  stop();
  kind_ = kind;
  target = point;
  tween_ = &tween;
}

Tween& Motion::slideTo(glm::vec2 point, Node& root, float seconds) {
  begin(slide, point, the<Tweens>().move(root, groundAt(point, root), seconds));
  return *tween_;
}

void Motion::rushTo(glm::vec2 point, Node& root, float seconds, const Callback<void()>& arrived) {
  slideTo(point, root, seconds).whenComplete(arrived);
  kind_ = rush;
}

bool Motion::isJumpStep(int step) { return step >= 1 && step <= std::ssize(secondsOfJumpStep); }

void Motion::jumpTo(glm::vec2 point, Node& root, int step, float height, const Callback<void()>& landed) {
  const glm::vec3 from = root.position(), to = groundAt(point, root);
  const glm::vec3 apex = (from + to) / 2.0f - glm::vec3(0, height, 0);
  begin(jump, point, the<Tweens>().moveAlong(root, {from, apex, to}, secondsOfJumpStep[size_t(step - 1)]));
  tween_->whenComplete(landed);
  jumpStep = step;
}

void Motion::stop() {
  if (const auto tween = std::exchange(tween_, nullptr)) tween->kill();
}

}  // namespace client
