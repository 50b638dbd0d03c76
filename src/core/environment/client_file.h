#pragma once
#include <filesystem>
#include <string>

namespace client {

// Where a path really leads that scripts gave, or had a say in. Throws std::invalid_argument unless that is in a folder
// that the client has for its own files.
std::filesystem::path clientFile(const std::string& path);

}  // namespace client
