#pragma once
#include <string>

namespace client {

// The picture that the player last chose in the phone's album: the phone bridge knows it.
struct AlbumPicture {
  std::string file;
};

// A whole file for the scripts. Only those that belong to the client, and the one from the album; throws for any other.
std::string readForScripts(const std::string& path);

}  // namespace client
