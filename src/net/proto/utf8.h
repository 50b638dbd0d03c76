#pragma once
#include <string>
#include <string_view>

namespace client {

// The text with U+FFFD in place of what is no UTF-8.
void readUtf8(std::string& text, std::string_view bytes);

}  // namespace client
