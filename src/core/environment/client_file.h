#pragma once
#include <filesystem>
#include <string>

namespace client {

// The file that a path leads to, for paths that scripts gave or had a say in. Throws std::invalid_argument unless the
// file lies in a folder that the client has for its own files.
std::filesystem::path clientFile(const std::string& path);

// The picture that the player last chose in the phone's album. `SDKInterface` sets it.
struct AlbumPicture {
  std::string file;
};

// Like `clientFile`, for files that scripts only read: installed files and the picture from the album are allowed as
// well.
std::filesystem::path readableFile(const std::string& path);

}  // namespace client
