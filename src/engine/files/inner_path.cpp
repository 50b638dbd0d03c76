#include "engine/files/inner_path.h"

#include <algorithm>

namespace engine {

bool isInnerPath(std::string_view path) {
  auto refused = [](unsigned char c) { return c < ' ' || c == 0x7F || c == ':'; };
  if (std::any_of(path.begin(), path.end(), refused)) return false;
  if (path.starts_with('/') || path.starts_with('\\')) path.remove_prefix(1);
  while (true) {
    size_t end = path.find_first_of("/\\");
    std::string_view part = path.substr(0, end);
    if (part.empty() || part == "..") return false;
    if (end == std::string_view::npos) return true;
    path.remove_prefix(end + 1);
  }
}

}  // namespace engine
