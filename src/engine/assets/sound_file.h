#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct sf_private_tag;

namespace engine {

// A WAV, Ogg or MP3 file in memory. Its bytes have to outlive this object.
class SoundFile {
 public:
  explicit SoundFile(std::string_view bytes);  // throws when they are no sound, or cut short
  SoundFile(const SoundFile&) = delete;

  size_t frames() const { return frames_; }
  int channels() const { return channels_; }
  int frequency() const { return frequency_; }
  std::vector<float> decode();  // to be called once; damaged parts become silence

  struct Cursor {
    std::string_view bytes;
    int64_t at = 0;
  };

 private:
  Cursor cursor_;
  std::unique_ptr<sf_private_tag, int (*)(sf_private_tag*)> file_;
  size_t frames_;
  int channels_, frequency_;
};

}  // namespace engine
