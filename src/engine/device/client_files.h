#pragma once
#include <array>
#include <cstdio>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The client's only way to the disk. Scripts, tables and servers have a say in its paths, so each call looks where its
// path really leads. To write, that has to be below the writable or the temporary folder of the Application; to read,
// it may also be what was installed, the microphone's file or the picture from the album. Everything else fails like a
// missing file or a full disk: with a std::filesystem::filesystem_error that names it.
//
// One is made on the main thread, as it takes the folders along; a copy may be used on any other.
class ClientFiles {
 public:
  using Path = std::filesystem::path;
  ClientFiles();

  bool exists(const Path& path) const;  // for the main thread, as it logs a refusal
  size_t size(const Path& file) const;  // 0 when there is none
  std::string read(const Path& file) const;
  std::vector<Path> filesIn(const Path& folder) const;     // these two give none when there is no folder
  std::vector<Path> filesBelow(const Path& folder) const;  // also in the folders in it

  // These make the folders that are missing, and keep the promises of engine/files/files.h.
  void write(const Path& file, std::string_view bytes) const;
  void move(const Path& from, const Path& to) const;
  void makeFolder(const Path& folder) const;
  void remove(const Path& file) const;

  std::FILE* open(const Path& file, const char* mode) const;  // like std::fopen, but throws

 private:
  Path toRead(const Path& path) const { return resolved(path, false); }
  Path toWrite(const Path& path) const { return resolved(path, true); }
  Path resolved(const Path& path, bool writes) const;

  static constexpr size_t writable = 2;  // so many of them
  std::array<std::string, 6> places_;
};

}  // namespace engine
