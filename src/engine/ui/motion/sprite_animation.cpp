#include "engine/ui/motion/sprite_animation.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/values/value_forms.h"

namespace engine {

void SpriteAnimation::setNamePrefix(std::string prefix) {
  namePrefix_ = std::move(prefix);
  findPictures();
}

void SpriteAnimation::findPictures() {
  names_.clear();
  auto* sprite = node().get<Sprite>();
  if (!sprite || !sprite->atlas()) return;
  for (auto& [name, picture] : sprite->atlas()->sprites()) {
    if (name.starts_with(namePrefix_)) names_.push_back(name);
  }
  std::sort(names_.begin(), names_.end());
  shown_ = 0;
}

void SpriteAnimation::restart() {
  playing_ = true;
  shown_ = 0;
  passed_ = 0;
  show();
}

void SpriteAnimation::show() {
  auto* sprite = node().get<Sprite>();
  if (!sprite || shown_ >= names_.size()) return;
  sprite->setSpriteName(names_[shown_]);
  if (takePictureSize) sprite->takePictureSize();
}

void SpriteAnimation::onFrame() {
  if (!playing_ || names_.size() < 2 || framesPerSecond <= 0) return;
  passed_ += the<Time>().realDelta;
  auto steps = size_t(passed_ * float(framesPerSecond));
  if (steps == 0) return;
  passed_ -= float(steps) / float(framesPerSecond);
  shown_ += steps;
  if (shown_ >= names_.size() && !loop) {
    shown_ = names_.size() - 1;
    playing_ = false;
  }
  shown_ %= names_.size();
  show();
}

void describe(Class<SpriteAnimation> c) {
  c.base<Component>()
      .field<&SpriteAnimation::framesPerSecond>("framesPerSecond")
      .field<&SpriteAnimation::loop>("loop")
      .field<&SpriteAnimation::takePictureSize>("takePictureSize")
      .property<&SpriteAnimation::namePrefix, &SpriteAnimation::setNamePrefix>("namePrefix")
      .property<&SpriteAnimation::frames>("frames")
      .property<&SpriteAnimation::isPlaying>("isPlaying")
      .method<&SpriteAnimation::play>("play")
      .method<&SpriteAnimation::pause>("pause")
      .method<&SpriteAnimation::restart>("restart")
      .method<&SpriteAnimation::findPictures>("findPictures");
}

}  // namespace engine
