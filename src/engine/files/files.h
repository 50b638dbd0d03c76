#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// Whole files at a time. What fails throws std::filesystem::filesystem_error with the reason and the path. For a folder
// alone there is std::filesystem::create_directories.

std::string readFile(const std::filesystem::path& file);

// In one step, and with the folders that are missing: whatever happens meanwhile, the old file or the new one is there,
// whole.
void writeFile(const std::filesystem::path& file, std::string_view bytes);

// The same promise for a file that lies ready, also on another file system. Replaces what is there.
void moveFile(const std::filesystem::path& from, const std::filesystem::path& to);

}  // namespace engine
