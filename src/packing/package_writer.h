#pragma once
#include <string>
#include <vector>

#include "engine/packages/packed_file.h"

namespace client {

// Writes an asset package with these files, and the folders that its path needs. The same files give the same bytes.
void writePackage(const std::string& path, const std::vector<PackedFile>& files);

}  // namespace client
