/*
 * Times two sides of sound: packing and unpacking a voice clip beside plain zlib on the same
 * bytes, and game frames that each start one sound. The voice part works on a single clip in
 * memory. The other writes a package per sound, plays them in turn until every one has its audio
 * source, and only then starts the timing, so that loading stays out of the figure.
 */
#include <zlib.h>

#include <cmath>
#include <filesystem>
#include <random>
#include <stdexcept>

#include "audio/sounds/audio_manager.h"
#include "audio/voice/audio_clip_compressor.h"
#include "bench/bench.h"
#include "engine/device/application.h"
#include "engine/files/gzip.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/make_clip.h"
#include "engine/urls/url_transport.h"
#include "packing/package_writer.h"
#include "resources/loading/load_manager.h"
#include "tests/answer_from_disk.h"
#include "tests/script_texts.h"
#include "tests/sound_files.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"

namespace {
using namespace client;

// Syllables of a hum with noise on it.
std::vector<float> speech(int seconds) {
  // The generator keeps its default seed, so each run gets the same noise. The sine swells and
  // fades: it crosses zero every 700π, about 2,199 samples, which at 8,000 samples a second makes
  // syllables of some 0.27 s.
  std::vector<float> samples = tone(170, seconds);
  std::minstd_rand random;
  std::normal_distribution<float> noise(0, 0.05f);
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = (samples[i] + noise(random)) * std::sin(float(i) / 700);
  return samples;
}

void measureVoice() {
  Services services;
  AudioClip& clip = makeClip("said", speech(20), 1, 8000);
  // The codes are what lies inside the gzip body, so zlib alone gets the very bytes that the
  // compressor had to pack.
  const std::string body = AudioClipCompressor::CompressAudioClip(clip),
                    codes = gunzip(body, AudioClipCompressor::mostSamples);
  std::vector<Bytef> packed(compressBound(codes.size())), unpacked(codes.size());
  uLongf packedSize;

  // One call is counted as 1,000,000, which turns nanoseconds into the milliseconds that are
  // printed.
  double ours = nanoseconds(1'000'000, [&] { keep(AudioClipCompressor::CompressAudioClip(clip)); });
  double theirs = nanoseconds(1'000'000, [&] {
    // compress takes the size as the room in the buffer and overwrites it with the length written,
    // so it is set anew for each call. The last length is needed by uncompress below.
    compress(packed.data(), &(packedSize = packed.size()), reinterpret_cast<const Bytef*>(codes.data()), codes.size());
  });
  compare("packing a voice of 20 s", ours, "zlib alone", theirs, "ms");

  // The sweep is handed over as a function of its own, apart from the unpacking that is to be
  // measured.
  ours = nanoseconds(
      1'000'000, [] { the<Assets>().sweep(); },
      [&] { keep(AudioClipCompressor::DecompressAudioClip(body, 1, BandMode::Narrow)); });
  theirs = nanoseconds(1'000'000, [&] {
    uLongf size = unpacked.size();
    uncompress(unpacked.data(), &size, packed.data(), packedSize);
  });
  compare("unpacking it", ours, "zlib alone", theirs, "ms");
}

void measureSounds() {
  constexpr int items = 50, frames = 600;
  Stepped stepped;
  TemporaryFolder folder;
  the<Application>().packageStore = folder.path();
  the<UrlTransport>().script = answerFromDisk;
  const std::string file = soundFile(tone(440, 1), SoundFormat::wav);
  Json table = Json::map();
  for (int i = 0; i < items; ++i) {
    const std::string id = std::to_string(i);
    table.set(id, Json::map({{"fileName", id}, {"level", 3 + i % 3}}));
    writePackage(folder / ("vhResources/artresources/audio/" + id + ".ab"), {{"sound.wav", file}});
  }
  setScriptTexts({{"sound", table.toJson()}});
  the<Scenes>().make("Main Camera");
  int next = 0;
  auto frame = [&] {
    the<AudioManager>().play(std::to_string(next++ % items), false);
    the<LoadManager>().OnFrame();
    passFrames(1, 1.0 / 60);
  };
  // Each frame plays the next id, so 50 frames ask for all 50 sounds. Further frames give the
  // loads time; after 10,000 the check below ends the bench instead of timing a half-loaded game.
  for (int i = 0; i < 10'000 && AudioSource::all().size() < items; ++i) frame();
  if (AudioSource::all().size() < items) throw std::runtime_error("not all sounds have loaded");
  // 600 frames play each id 12 times. An id returns after 50/60 s, about 0.83 s, before its tone
  // of one second is over. The factor 1000 gives microseconds per frame.
  double each = nanoseconds(frames * 1000, [&] {
    for (int i = 0; i < frames; ++i) frame();
  });
  report(fmt::format("a frame of 60 sounds a second among {} items", AudioSource::all().size()), each, "µs");
}

const Bench sound{"sound", [] {
                    measureVoice();
                    measureSounds();
                  }};
}  // namespace
