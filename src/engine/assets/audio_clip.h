#pragma once
#include <string>

#include "engine/assets/asset.h"

namespace engine {

// A sound, as its file holds it.
class AudioClip : public Asset {
 public:
  std::string bytes;
};

}  // namespace engine
