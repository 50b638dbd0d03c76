#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "engine/values/color.h"

namespace engine {
class Label;
}

namespace client {

// How texts look, and what they are marked with.
struct FontConfig {
  static constexpr int normal_size = 20;
  static constexpr Color itemnameColor = Color::ofBytes(6, 50, 33);
  static constexpr Color moneyColor = Color::ofBytes(255, 241, 144);
  static constexpr glm::vec2 stroke_0{0.8f, 0.8f}, stroke_1{1, 1}, stroke_2{2.5f, 2.5f};  // distances of an outline

  // `color` is written as six hexadecimal digits.
  static std::string makeColorStr(const std::string& str, const std::string& color);
  // Makes the collider as large as the printed text, for a label whose text begins at its node.
  static void fixedColliderSize(Label* label);
};

}  // namespace client
