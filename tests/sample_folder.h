#pragma once
#include <filesystem>

extern const std::filesystem::path sampleFolder;  // sample/ of this checkout
