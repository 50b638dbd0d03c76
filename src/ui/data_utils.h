#pragma once
#include <string>
#include <string_view>

namespace client {

struct DataUtils {
  // Every byte as "%" and two digits.
  static std::string UrlEncode(std::string_view str) {
    constexpr char digits[] = "0123456789abcdef";
    std::string encoded;
    for (unsigned char byte : str) encoded += {'%', digits[byte / 16], digits[byte % 16]};
    return encoded;
  }
};

}  // namespace client
