#pragma once
#include <string>

namespace client {

// The URLs of single asset packages, for the URL loader.
struct UrlManager {
  static std::string ModelPath(const std::string& name, const std::string& type);  // the type is a folder
  static std::string GetAudioPath(const std::string& id);

  // The URL of the newest copy of a file, which is given by its path below the resource root. Empty when the path leads
  // elsewhere.
  static std::string GetRealResourcesRootPath(const std::string& file);
};

}  // namespace client
