#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/assets/texture.h"

namespace engine {

enum class SleepTimeout { neverSleep, systemSetting };

// What the player sees. The engine draws nothing itself: without a source the screen is black.
struct Screen {
  // Gives the pixels as a texture keeps them.
  std::function<std::vector<uint8_t>(int width, int height)> source;

  std::unique_ptr<Texture> picture() const;
};

void describe(Class<Screen> c);

}  // namespace engine
