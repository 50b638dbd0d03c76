#pragma once
#include <array>
#include <cstdio>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The client's only way to the disk. Scripts, tables and servers have a say in its paths, so each operation checks
// where a path really leads. Files are written below the writable and the temporary folder of the Application only.
// Files are read there, below the folders of the installation, and where the microphone's file and the album's picture
// lie. For any other path an operation throws a std::filesystem::filesystem_error that names it, as for a missing file
// or a full disk.
//
// An object is made on the main thread, because it copies the names of the folders. It can be used on any thread.
class ClientFiles {
 public:
  using Path = std::filesystem::path;
  ClientFiles();

  // These four tell what is there, not whether the client may use it.
  bool exists(const Path& path) const;
  size_t size(const Path& file) const;  // 0 when there is no such file
  std::vector<Path> filesIn(const Path& folder) const;
  std::vector<Path> filesBelow(const Path& folder) const;  // also the files in its subfolders

  std::string read(const Path& file) const;
  std::FILE* open(const Path& file, const char* mode) const;  // like std::fopen, but throws

  // `write` and `move` make missing folders and replace files in one step, as those of engine/files/files.h do.
  void write(const Path& file, std::string_view bytes) const;
  void move(const Path& from, const Path& to) const;
  void makeFolder(const Path& folder) const;
  void remove(const Path& file) const;

 private:
  void check(const Path& path, const std::string& real, bool writes) const;
  Path resolved(const Path& path, bool writes) const;
  Path toWrite(const Path& path) const { return resolved(path, true); }

  static constexpr size_t writable = 2;  // how many of the places may be written, from the first on
  std::array<std::string, 6> places_;    // folders and single files
};

}  // namespace engine
