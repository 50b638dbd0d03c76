#include "engine/assets/sound_file.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <string>

namespace engine {
namespace {

SoundFile::Cursor& cursorOf(void* data) { return *static_cast<SoundFile::Cursor*>(data); }
sf_count_t sizeOfSound(void* data) { return sf_count_t(cursorOf(data).bytes.size()); }

SF_VIRTUAL_IO fromMemory{
    .get_filelen = sizeOfSound,
    .seek = [](sf_count_t offset, int whence, void* data) -> sf_count_t {
      int64_t& at = cursorOf(data).at;
      int64_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? at : sizeOfSound(data);
      return at = std::clamp<int64_t>(from + offset, 0, sizeOfSound(data));
    },
    .read = [](void* to, sf_count_t count, void* data) -> sf_count_t {
      auto& [bytes, at] = cursorOf(data);
      size_t copied = bytes.copy(static_cast<char*>(to), size_t(count), size_t(at));
      at += int64_t(copied);
      return sf_count_t(copied);
    },
    .write = nullptr,
    .tell = [](void* data) -> sf_count_t { return cursorOf(data).at; },
};

// Its second word is the size of the rest, or all ones when the writer didn't know it.
bool isWholeWav(std::string_view bytes) {
  if (!bytes.starts_with("RIFF")) return true;
  uint32_t rest;
  std::memcpy(&rest, bytes.data() + 4, sizeof rest);
  return rest == UINT32_MAX || rest <= bytes.size();
}

// Its last page says that it is the last, and is as long as its table of segments says.
bool isWholeOgg(std::string_view bytes) {
  constexpr size_t flags = 5, segmentCount = 26, segments = 27;
  constexpr char lastPage = 4;
  std::string_view page = bytes.substr(bytes.rfind(std::string_view("OggS\0", 5)));
  if (page.size() < segments || !(page[flags] & lastPage)) return false;
  size_t count = uint8_t(page[segmentCount]), size = segments + count;
  for (uint8_t segment : page.substr(segments, count)) size += segment;
  return size <= page.size();
}

uint32_t highFirst(std::string_view bytes, int bitsEach = 8) {
  uint32_t number = 0;
  for (uint8_t byte : bytes) number = number << bitsEach | byte;
  return number;
}

// Most begin, behind their tags, with a block that says how many blocks and bytes there are. Of others nobody can tell.
bool isWholeMp3(std::string_view bytes) {
  if (bytes.starts_with("ID3"))
    bytes.remove_prefix(std::min<size_t>(10 + highFirst(bytes.substr(6, 4), 7), bytes.size()));
  constexpr uint32_t hasBothCounts = 3;
  std::string_view first = bytes.substr(0, 64);
  size_t mark = std::min(first.find("Xing"), first.find("Info"));
  if (mark == first.npos || mark + 16 > first.size()) return true;
  if ((highFirst(first.substr(mark + 4, 4)) & hasBothCounts) != hasBothCounts) return true;
  return highFirst(first.substr(mark + 12, 4)) <= bytes.size();
}

// The library takes what is left of a file for all of it.
bool isWholeSound(std::string_view bytes, int format) {
  if (format == SF_FORMAT_OGG) return isWholeOgg(bytes);
  return format == SF_FORMAT_MPEG ? isWholeMp3(bytes) : isWholeWav(bytes);
}

constexpr size_t mostFramesInByte = 8192;  // no format packs silence tighter

}  // namespace

SoundFile::SoundFile(std::string_view bytes) : cursor_{bytes}, file_(nullptr, sf_close) {
  SF_INFO info{};
  file_.reset(sf_open_virtual(&fromMemory, SFM_READ, &info, &cursor_));
  if (!file_) throw std::runtime_error(std::string("no sound: ") + sf_strerror(nullptr));
  frames_ = size_t(info.frames);
  if (frames_ / mostFramesInByte > bytes.size())
    throw std::runtime_error("the sound claims to be longer than its file");
  channels_ = info.channels;
  frequency_ = info.samplerate;
  if (!isWholeSound(bytes, info.format & SF_FORMAT_TYPEMASK)) throw std::runtime_error("the sound is cut short");
}

std::vector<float> SoundFile::decode() {
  std::vector<float> samples(frames_ * channels_);
  sf_readf_float(file_.get(), samples.data(), sf_count_t(frames_));
  return samples;
}

}  // namespace engine
