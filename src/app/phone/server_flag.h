#pragma once
#include <string>

namespace client {

// Remembers the chosen server across starts, by its flag in a file.
struct ServerFlag {
  static void writeServerSignToLog();
  static std::string serverSign();  // the present server's when none is remembered
  static void RemoveServerLog();
};

}  // namespace client
