#pragma once
#include <string>
#include <vector>

#include "engine/scenes/component.h"

namespace engine {

// Lets the sprite on its node show one picture of its atlas after the other.
class SpriteAnimation : public Component {
 public:
  int framesPerSecond = 30;
  bool loop = true;
  bool takePictureSize = true;  // whether the sprite takes the size of each picture

  const std::string& namePrefix() const { return namePrefix_; }
  void setNamePrefix(std::string prefix);  // the pictures whose names begin so, in order of name
  size_t frames() const { return names_.size(); }

  bool isPlaying() const { return playing_; }
  void play() { playing_ = true; }
  void pause() { playing_ = false; }
  void restart();
  void findPictures();  // to be called again when the atlas has changed

  void onStart() override { findPictures(); }
  void onFrame() override;

 private:
  void show();

  std::string namePrefix_;
  std::vector<std::string> names_;
  size_t shown_ = 0;
  float passed_ = 0;
  bool playing_ = true;
};

void describe(Class<SpriteAnimation> c);

}  // namespace engine
