#pragma once
#include <cstdlib>

// An option of a test: a variable of the environment, like SEED=7.
inline int setting(const char* name, int otherwise) {
  return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise;
}
