#pragma once
#include <filesystem>

namespace client {

// Installs a game below `data`, in the folders where a client of the chosen platform looks for it, as release 1. When
// the game or the platform has changed since the last time, what the client had downloaded is gone.
void install(const std::filesystem::path& game, const std::filesystem::path& data);

// Keeps other clients out of a data folder for as long as it lives, or its process.
class DataLock {
 public:
  explicit DataLock(const std::filesystem::path& data);  // throws when another one has it
  ~DataLock();
  DataLock(const DataLock&) = delete;

 private:
  int file_;
};

}  // namespace client
