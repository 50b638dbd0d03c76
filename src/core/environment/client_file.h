#pragma once
#include <filesystem>
#include <string>

namespace client {

// Where a path really leads that scripts gave, or had a say in. Throws std::invalid_argument unless that is in a folder
// that the client has for its own files.
std::filesystem::path clientFile(const std::string& path);

// The picture that the player last chose in the phone's album: the phone bridge knows it.
struct AlbumPicture {
  std::string file;
};

// The same for a file that scripts only read: that may also be an installed one, or the picture from the album.
std::filesystem::path readableFile(const std::string& path);

}  // namespace client
