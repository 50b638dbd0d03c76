#pragma once
#include <string>
#include <string_view>

namespace client {

// Takes the bytes as a text, with U+FFFD in place of what is not UTF-8.
void assignUtf8(std::string& text, std::string_view bytes);

}  // namespace client
