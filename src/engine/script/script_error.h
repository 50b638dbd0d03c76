#pragma once
#include <stdexcept>

namespace engine {

// A script failed: what it said, where, and who called it.
class ScriptError : public std::runtime_error {
  using runtime_error::runtime_error;
};

}  // namespace engine
