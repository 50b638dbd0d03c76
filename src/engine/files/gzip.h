#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string gzip(std::string_view bytes);
// Throws when the bytes are damaged, end too soon or make more than `mostBytes`.
std::string gunzip(std::string_view zipped, size_t mostBytes);

}  // namespace engine
