#pragma once
#include <filesystem>

namespace client {

// What a phone's installation fixes for the client: lines "name = value", blank lines and comments behind "#". Throws a
// sentence that names the file and the line.
void applySettings(const std::filesystem::path& file);

}  // namespace client
