#pragma once
#include <glm/vec2.hpp>

#include "engine/ui/widgets/widget.h"

namespace engine {

// A widget that shows a picture, in one of several ways.
class Picture : public Widget {
 public:
  // `simple` shows the picture as it is, `sliced` keeps its border and stretches the middle, `tiled` repeats the
  // picture, and `filled` shows only a part of it, as in a clock.
  enum class Type { simple, sliced, tiled, filled, advanced };
  enum class Flip { none, horizontally, vertically, both };
  enum class Fill { horizontal, vertical, quarterCircle, halfCircle, circle };

  Type type = Type::simple;
  Flip flip = Flip::none;
  Fill fillDirection = Fill::circle;
  float fillAmount = 1;  // from 0 to 1
  bool fillInverted = false;
  bool centerFilled = true;  // whether a sliced picture shows its middle

  virtual glm::ivec2 pictureSize() const = 0;  // 0 without a picture
  void takePictureSize() override {
    if (pictureSize() != glm::ivec2(0)) takeSize(pictureSize());
  }
};

void describe(Class<Picture> c);

}  // namespace engine
