#pragma once
#include <string>

namespace client {

// The URLs of single asset packages, for the URL loader.
struct UrlManager {
  static std::string ModelPath(const std::string& name, const std::string& type);  // the type is a folder
  static std::string GetAudioPath(const std::string& id);

  // Of a file below the resource root, where its newest copy lies. Empty when the path leads elsewhere.
  static std::string GetRealResourcesRootPath(const std::string& file);
};

}  // namespace client
