#pragma once
#include <string>
#include <vector>

namespace engine {

class ClientFiles;

// What an asset is made from: a file in a package.
struct PackedFile {
  std::string name;  // the suffix says what kind of asset it is
  std::string bytes;
};

constexpr size_t largestPackage = 512 << 20;  // unpacked

// A package is a zip file. Both throw a reason when it is cut off, damaged or too large. For any thread.
std::vector<PackedFile> readPackage(const ClientFiles& files, const std::string& path);
std::vector<PackedFile> unpack(const std::string& package, size_t mostBytes);
// Throws unless a file is a package whose files all pass their checksums. Keeps nothing in memory.
void checkPackage(const ClientFiles& files, const std::string& path);

// The files of a folder, and of all folders below it, as if it were a package.
std::vector<PackedFile> readFolder(const std::string& path);

}  // namespace engine
