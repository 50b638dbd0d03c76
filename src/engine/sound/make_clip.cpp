/*
 * Makes clips from samples and gives scripts access to them. Positions count in frames, amounts in
 * single samples over all channels. Reading and writing share `samplesFrom`, which checks the
 * start and cuts what goes past the end.
 */
#include "engine/sound/make_clip.h"

#include <algorithm>
#include <stdexcept>

#include "engine/classes/class.h"
#include "engine/packages/assets.h"

namespace engine {
namespace {

AudioClip& silentClip(std::string name, uint32_t frames, uint8_t channels, int frequency) {
  constexpr size_t mostSamples = 8 << 20;
  // Widened before multiplying, so the product can't wrap in 32 bits, and checked before memory is
  // taken. With 2 channels, 4194304 frames are the most.
  if (size_t(frames) * channels > mostSamples) throw std::length_error("a script can't make so long a sound");
  return makeClip(std::move(name), std::vector<float>(size_t(frames) * channels), channels, frequency);
}

// The clip's samples from a frame on, `most` at most.
std::span<float> samplesFrom(AudioClip& clip, uint32_t frame, size_t most) {
  // The frame right after the last one is allowed and gives an empty span.
  if (frame > clip.frames()) throw std::out_of_range("the clip ends before the frame " + std::to_string(frame));
  // In a stereo clip the frame 10 begins at the sample 20. The span is a view, so writing to it
  // changes the clip.
  auto rest = clip.samples().subspan(size_t(frame) * clip.channels());
  return rest.first(std::min(most, rest.size()));
}

// A `count` of 4 reads two frames of a stereo clip; near the end the list is shorter.
Value::List readSamples(AudioClip& clip, uint32_t count, uint32_t frame) {
  auto samples = samplesFrom(clip, frame, count);
  return {samples.begin(), samples.end()};
}

// Samples that don't fit before the clip's end are dropped.
void writeSamples(AudioClip& clip, const std::vector<float>& samples, uint32_t frame) {
  auto place = samplesFrom(clip, frame, samples.size());
  std::copy_n(samples.begin(), place.size(), place.begin());
}

}  // namespace

AudioClip& makeClip(std::string name, std::vector<float> samples, int channels, int frequency) {
  auto clip = std::make_unique<AudioClip>(std::move(samples), channels, frequency);
  clip->name = std::move(name);
  return *the<Assets>().keep(std::move(clip));
}

void describe(Class<AudioClip> c) {
  c.base<Asset>()
      .maker<&silentClip>()
      .property<&AudioClip::frames>("frames")
      .property<&AudioClip::channels>("channels")
      .property<&AudioClip::frequency>("frequency")
      .property<&AudioClip::length>("length")
      .method<&readSamples>("getData")
      .method<&writeSamples>("setData");
}

}  // namespace engine
