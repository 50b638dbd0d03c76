#pragma once
#include <string>

#include "engine/assets/texture.h"

namespace engine {

std::string toPng(const Texture& picture);  // throws when its pixels are missing

}  // namespace engine
