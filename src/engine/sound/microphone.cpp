/*
 * Records without capturing anything as time passes. `start` hands out a silent clip and notes the
 * time; `stop` works out how long that was and fills the clip from the sound that stands in. Until
 * then the clip stays silent.
 */
#include "engine/sound/microphone.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/device/client_files.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/sound/make_clip.h"

namespace engine {
namespace {

// Each frame is the mean of all samples that sound during it, or the one that does.
void resample(AudioClip& from, std::span<float> to, int frequency) {
  std::span<const float> samples = from.samples();
  // Rounds down: from 48000 to 16000 the frame 5 begins at 15 and takes in 15 to 17.
  auto frameAt = [&](size_t frame) { return frame * from.frequency() / frequency; };
  for (size_t frame = 0; frame < to.size() && frameAt(frame) < from.frames(); ++frame) {
    // At least one frame is taken, also when the rate goes up: from 8000 to 16000 the frames 2 and
    // 3 both take 1.
    size_t first = frameAt(frame), end = std::clamp(frameAt(frame + 1), first + 1, from.frames());
    // Spans all channels, so the mean also mixes them into one.
    auto during = samples.subspan(first * from.channels(), (end - first) * from.channels());
    to[frame] = std::accumulate(during.begin(), during.end(), 0.0f) / float(during.size());
  }
}

}  // namespace

AudioClip* Microphone::start(int seconds, int frequency) {
  // Fills the clip of a recording that still runs before its members are replaced.
  stop();
  heard_ = standIn();
  if (!heard_) return nullptr;
  recording_ = &makeClip("Microphone", std::vector<float>(size_t(seconds) * frequency), 1, frequency);
  began_ = the<Clock>().seconds();
  return recording_.get();
}

void Microphone::stop() {
  // Emptied at once, so a second `stop` does nothing.
  Ref<AudioClip> heard = std::exchange(heard_, nullptr), recording = std::exchange(recording_, nullptr);
  if (!heard || !recording) return;
  auto frames = size_t(std::llround((the<Clock>().seconds() - began_) * recording->frequency()));
  // Time beyond the clip's length is cut off. If the sound is shorter, the rest stays silent.
  resample(*heard, recording->samples().first(std::min(frames, recording->frames())), recording->frequency());
}

AudioClip* Microphone::standIn() {
  if (fed_) return fed_.get();
  const std::string& file = the<Application>().microphone;
  // The file is read at first need and then kept. After a failure `fromFile_` is still null, so
  // the next `start` tries again.
  if (!fromFile_ && !file.empty()) {
    guarded("The microphone's file " + file, [&] {
      auto clip = std::make_unique<AudioClip>();
      clip->read(ClientFiles().read(file));
      fromFile_ = the<Assets>().keep(std::move(clip));
    });
  }
  return fromFile_.get();
}

}  // namespace engine
