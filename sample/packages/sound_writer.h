#pragma once
#include <span>
#include <string>
#include <vector>

namespace sample {

// A sine wave of one channel at half of the full volume.
std::vector<float> tone(double hertz, double seconds, int frequency = 8000);

enum class SoundFormat { wav, ogg, mp3, rawMuLaw };
void writeSound(const std::string& path, std::span<const float> samples, SoundFormat format, int frequency = 8000,
                int channels = 1);

}  // namespace sample
