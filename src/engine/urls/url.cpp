#include "engine/urls/url.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/device/application.h"
#include "engine/objects/services.h"

namespace engine {

std::string fileOfUrl(const std::string& url) {
  constexpr std::string_view package = "jar:file://", packageRoot = "!/assets/", file = "file://";
  if (url.starts_with(package)) {
    size_t root = url.find(packageRoot);
    if (root == std::string::npos) throw std::invalid_argument("not a file of the package store: " + url);
    return the<Application>().packageStore + "/" + url.substr(root + packageRoot.size());
  }
  std::string path = url;
  if (url.starts_with(file)) {
    path = url.substr(file.size());
  } else if (url.find("://") != std::string::npos) {
    return {};
  }
  return path.starts_with("/") ? path : "/" + path;
}

std::string encodedUrl(const std::string& url) {
  std::string encoded;
  for (unsigned char c : url) {
    if (c < ' ' || c == 0x7F) throw std::invalid_argument("control character in a URL");
    if (c == ' ' || c > 0x7F) {
      encoded += fmt::format("%{:02X}", c);
    } else {
      encoded += char(c);
    }
  }
  return encoded;
}

}  // namespace engine
