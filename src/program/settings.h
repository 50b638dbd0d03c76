#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace client {

// What a phone's installation fixes for the client: lines "name = value", blank lines and comments behind "#".
class Settings {
 public:
  // Throws a sentence that names the file and the line.
  static Settings read(const std::filesystem::path& file);

  // Fills in the engine's record of the device. Throws when a value is none of those that are possible.
  void apply() const;

 private:
  std::map<std::string, std::string> values_;
};

}  // namespace client
