#pragma once
#include "engine/assets/audio_clip.h"

namespace engine {

// A clip that comes from no file. `Assets` looks after it.
AudioClip& makeClip(std::string name, std::vector<float> samples, int channels, int frequency);

}  // namespace engine
