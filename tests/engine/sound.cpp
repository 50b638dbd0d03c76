#include <gtest/gtest.h>

#include <algorithm>

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/make_clip.h"
#include "engine/sound/microphone.h"
#include "sound_files.h"
#include "stepping.h"
#include "temporary_folder.h"

using namespace engine;

namespace {

struct Sound : testing::Test, Stepped {
  static void pass(double seconds) { the<Clock>().advance(seconds); }
  AudioClip& clip = makeClip("two seconds", tone(440, 2), 1, 8000);
  AudioSource& source = the<Scenes>().make().add<AudioSource>();
};

TEST_F(Sound, FilesGiveTheirLengthAndSamplesOrOneLineWhenCutShort) {
  for (auto [name, format] :
       {std::pair{"a.wav", SoundFormat::wav}, {"a.ogg", SoundFormat::ogg}, {"a.mp3", SoundFormat::mp3}}) {
    SCOPED_TRACE(name);
    const std::string file = soundFile(tone(440, 8, 16000), format, 16000, 2);
    AssetPackage whole("whole.ab", {{name, file}});
    auto* read = dynamic_cast<AudioClip*>(whole.load("a"));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->length(), 4);
    EXPECT_EQ(read->channels(), 2);
    EXPECT_NEAR(std::ranges::max(read->samples().last(8000)), 0.5, 0.15);

    for (size_t kept : {file.size() * 3 / 4, size_t(10), size_t(0)}) {
      the<Log>().clear();
      EXPECT_FALSE(AssetPackage("cut.ab", {{name, file.substr(0, kept)}}).load("a")) << kept;
      EXPECT_EQ(the<Log>().count(name), 1u);
    }
  }
}

TEST_F(Sound, FilesAreNoLongerThanTheyCanBe) {
  // A head that promises ten hours, and nothing else.
  std::string file("fLaC\x80\0\0\x22\x10\0\x10\0\0\0\0\0\0\0\x03\xE8\x00\xF0\x24", 23);
  file.resize(42);
  EXPECT_FALSE(AssetPackage("endless.ab", {{"a.wav", file}}).load("a"));
  EXPECT_TRUE(the<Log>().has("a.wav in endless.ab: the sound claims to be longer than its file"));
}

TEST_F(Sound, ASourceEndsAfterLengthByPitchInRealTimeAlsoMuted) {
  the<Time>().scale = 0;
  source.setClip(&clip);
  source.mute = true;
  source.play(0.5);
  pass(1.5);
  EXPECT_DOUBLE_EQ(source.time(), 1);
  source.setPitch(2);
  pass(0.49);
  EXPECT_TRUE(source.isPlaying());
  pass(0.02);
  EXPECT_FALSE(source.isPlaying());
  source.setLoop(true);
  EXPECT_FALSE(source.isPlaying());

  source.play();
  pass(10.5);
  source.setLoop(false);
  EXPECT_NEAR(source.time(), 1, 1e-6);
}

TEST_F(Sound, ASourceStopsWithItsNodeOrItsClip) {
  source.setClip(&clip);
  source.setLoop(true);
  source.play();
  source.node().setActive(false);
  EXPECT_EQ(AudioSource::all(), std::vector{&source});
  EXPECT_FALSE(source.isPlaying());
  source.playOnEnable = true;
  source.node().setActive(true);
  EXPECT_TRUE(source.isPlaying());
  the<Assets>().end(clip);
  EXPECT_FALSE(source.isPlaying());

  source.setClip(&makeClip("empty", {}, 1, 8000));
  source.play();
  EXPECT_FALSE(source.isPlaying());
}

TEST_F(Sound, TheMicrophoneHearsItsFileForAsLongAsItRecords) {
  auto& microphone = the<Microphone>();
  EXPECT_FALSE(microphone.start(3, 8000));
  TemporaryFolder folder;
  the<Application>().microphone = folder / "said.wav";
  EXPECT_FALSE(microphone.start(3, 8000));
  EXPECT_EQ(the<Log>().count("said.wav"), 1u);

  writeFile(folder / "said.wav", soundFile(std::vector(2 * 2 * 44100, 0.25f), SoundFormat::wav, 44100, 2));
  for (auto [seconds, heard] : {std::pair{0.5, 4000}, {60.0, 16000}}) {
    AudioClip* recording = microphone.start(3, 8000);
    pass(seconds);
    microphone.stop();
    EXPECT_EQ(recording->frames(), 24000u);
    EXPECT_NEAR(recording->samples()[heard - 1], 0.25, 0.001);
    EXPECT_EQ(std::ranges::count(recording->samples(), 0.0f), 24000 - heard);
  }
}

}  // namespace
