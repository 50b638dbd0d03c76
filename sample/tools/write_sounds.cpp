// Writes the sample's sounds. Run it in the sample's folder.
#include "sample/packages/sound_writer.h"

using namespace sample;

namespace {

std::vector<float> melody(std::initializer_list<double> notes, double secondsEach) {
  std::vector<float> samples;
  for (double hertz : notes) {
    for (float each : tone(hertz, secondsEach)) samples.push_back(each);
  }
  return samples;
}

}  // namespace

int main() {
  const std::string folder = "content/ArtResources/Audio/";
  writeSound(folder + "meadow.ogg", melody({262, 330, 392, 330}, 1), SoundFormat::ogg);
  writeSound(folder + "brook.mp3", melody({880, 990, 930, 1040}, 0.25), SoundFormat::mp3);
  writeSound(folder + "click.wav", tone(1000, 0.05), SoundFormat::wav);
  writeSound("hello.ogg", melody({220, 180}, 0.4), SoundFormat::ogg);
}
