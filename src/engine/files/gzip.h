#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string gzip(std::string_view bytes);
std::string gunzip(std::string_view zipped);  // throws when the bytes are damaged or end too soon

}  // namespace engine
