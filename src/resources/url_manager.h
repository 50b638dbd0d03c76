#pragma once
#include <string>

namespace client {

// The URLs of single asset packages, for the URL loader.
struct UrlManager {
  static std::string ModelPath(const std::string& name, const std::string& type);  // the type is a folder
  static std::string GetAudioPath(const std::string& id);

  // The URL of the newest copy of a file, which is given by its path below the resource root. A path that leads out of
  // there has a URL too, but a request refuses all files that aren't the client's.
  static std::string GetRealResourcesRootPath(const std::string& file);
};

}  // namespace client
