#pragma once
#include <string>

namespace client {

// Countdowns as text.
struct TimeTransform {
  static std::string secondFill(int seconds);     // "05"
  static std::string transSeconds5(int seconds);  // "59:59"; whole hours are dropped
  static std::string transSeconds6(int seconds);  // "100:59:59"
  static std::string GetUnix();                   // seconds since 1970, to the nearest
};

}  // namespace client
