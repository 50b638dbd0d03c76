#pragma once
#include <string>

namespace engine {

// The text with the letters A to Z made small. All others stay: only the names of files, types and the like are
// compared so.
inline std::string lowerCase(std::string text) {
  for (char& c : text) {
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  }
  return text;
}

}  // namespace engine
