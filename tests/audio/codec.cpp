#include <gtest/gtest.h>
#include <cmath>

#include "audio/voice/audio_clip_compressor.h"
#include "audio/voice/audio_clip_converter.h"
#include "audio/voice/mu_law.h"
#include "engine/files/gzip.h"
#include "engine/objects/services.h"
#include "engine/sound/make_clip.h"
#include "sound_files.h"

using namespace client;

namespace {

struct Codec : testing::Test {
  static AudioClip& clipOf(std::vector<float> samples) { return makeClip("said", std::move(samples), 1, 8000); }
  Services services;
};

TEST_F(Codec, KnowsTheCodesOfTheStandard) {
  const struct {
    int sample, code, back;
  } cases[] = {{0, 0xFF, 0},        {5, 0xFE, 8},         {-5, 0x7E, -8},     {100, 0xF2, 104},
               {-1000, 0x4E, -988}, {32636, 0x80, 32124}, {-32768, 0, -32124}};
  for (auto [sample, code, back] : cases) {
    EXPECT_EQ(MuLawEncoder::encode(sample), code) << sample;
    EXPECT_EQ(MuLawDecoder::Decode(uint8_t(code)), back) << sample;
  }

  std::vector<int16_t> samples;
  std::vector<float> floats;
  for (int sample = -32000; sample <= 32000; sample += 4) {  // the library keeps 14 bits
    samples.push_back(int16_t(sample));
    floats.push_back(float(sample) / 32767);
  }
  EXPECT_TRUE(MuLawEncoder::MuLawEncode(samples) == soundFile(floats, SoundFormat::rawMuLaw));
}

TEST_F(Codec, ABodyIsTheGzipOfClippedAndCutSamples) {
  AudioClip& clip = clipOf({0.5f, 1.5f, -1, 0.0001f, -0.00018f, 0.0002f, -0.0002f, NAN});
  EXPECT_EQ(AudioClipConverter::AudioClipToShorts(clip, 1),
            (std::vector<int16_t>{16383, 32767, -32767, 3, -5, 6, -6, 0}));
  EXPECT_EQ(gunzip(AudioClipCompressor::CompressAudioClip(clip), 8), std::string("\x8F\x80\0\xFF\xFF\xFE\x7E\xFF", 8));
  EXPECT_EQ(AudioClipConverter::AudioClipToBytes(clipOf({0, 0.5f, 2, -1})), (std::vector<uint8_t>{127, 191, 255, 0}));
}

TEST_F(Codec, TheReceiverChoosesRateAndChannels) {
  const std::string body = gzip(std::string(160'001, '\xF2'));
  const std::tuple<BandMode, int, size_t, int> cases[] = {
      {BandMode::Narrow, 1, 160'001, 8000}, {BandMode::Wide, 2, 80'000, 16000}, {BandMode::Max, 1, 160'001, 4000}};
  for (auto [mode, channels, frames, frequency] : cases) {
    AudioClip* clip = AudioClipCompressor::DecompressAudioClip(body, channels, mode);
    EXPECT_EQ(clip->frames(), frames);
    EXPECT_EQ(clip->frequency(), frequency);
    EXPECT_EQ(clip->samples().back(), 104.0f / 32767);
  }
  AudioClip* louder = AudioClipConverter::ShortsToAudioClip(MuLawDecoder::MuLawDecode("\x80"), 1, 8000, 2);
  EXPECT_EQ(louder->samples().front(), 32124.0f / 32767 * 2);
  EXPECT_FALSE(AudioClipCompressor::DecompressAudioClip(gzip(""), 1, BandMode::Narrow));
}

}  // namespace
