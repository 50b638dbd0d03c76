#pragma once
#include <string>

namespace engine {

// What was copied last on the device: the<Clipboard>().
struct Clipboard {
  std::string text;
};

}  // namespace engine
