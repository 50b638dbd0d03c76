#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Whole files at a time. What fails throws std::filesystem::filesystem_error with the reason and the path. For a folder
// alone there is std::filesystem::create_directories.

// `check` is told where the opened file really lies before anything is read, and throws to refuse the file.
using PlaceCheck = std::function<void(const std::string& place)>;
std::string readFile(const std::filesystem::path& file, const PlaceCheck& check = {});

// Writes a file in one step, and makes the folders that are missing: whatever happens meanwhile, either the old file or
// the new one is there, whole.
void writeFile(const std::filesystem::path& file, std::string_view bytes);

// Moves a finished file with the same promise, also to another file system, and replaces the file that is there.
void moveFile(const std::filesystem::path& from, const std::filesystem::path& to);

}  // namespace engine
