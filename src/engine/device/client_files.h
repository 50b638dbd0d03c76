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
// One is made on the main thread, as it takes the folders along; it may then be used on any other.
class ClientFiles {
 public:
  using Path = std::filesystem::path;
  ClientFiles();

  // These tell what there is, not whether it may be used.
  bool exists(const Path& path) const;
  size_t size(const Path& file) const;                     // 0 when there is none
  std::vector<Path> filesIn(const Path& folder) const;     // none when there is no folder
  std::vector<Path> filesBelow(const Path& folder) const;  // also those in the folders in it

  std::string read(const Path& file) const;
  std::FILE* open(const Path& file, const char* mode) const;  // like std::fopen, but throws

  // They make the folders that are missing, and keep the promises of engine/files/files.h.
  void write(const Path& file, std::string_view bytes) const;
  void move(const Path& from, const Path& to) const;
  void makeFolder(const Path& folder) const;
  void remove(const Path& file) const;

 private:
  void check(const Path& path, const std::string& real, bool writes) const;
  Path resolved(const Path& path, bool writes) const;
  Path toWrite(const Path& path) const { return resolved(path, true); }

  static constexpr size_t writable = 2;  // so many of them
  std::array<std::string, 6> places_;
};

}  // namespace engine
