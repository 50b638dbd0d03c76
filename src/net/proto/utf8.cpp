#include "net/proto/utf8.h"

#include <cstdint>
#include <cstdlib>

namespace client {
namespace {
// The bytes that the character at the start of a text takes. A negative number of bytes is not one.
int characterSize(std::string_view text) {
  const auto lead = uint8_t(text[0]);
  if (lead < 0x80) return 1;
  const int size = lead < 0xc2 || lead > 0xf4 ? 0 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4;
  // The limits of the second byte exclude overlong forms, surrogates and what lies behind the last character.
  uint8_t low = lead == 0xe0 ? 0xa0 : lead == 0xf0 ? 0x90 : 0x80;
  uint8_t high = lead == 0xed ? 0x9f : lead == 0xf4 ? 0x8f : 0xbf;
  for (int i = 1; i < size; ++i, low = 0x80, high = 0xbf) {
    if (size_t(i) == text.size() || uint8_t(text[i]) < low || uint8_t(text[i]) > high) return -i;
  }
  return size ? size : -1;
}
}  // namespace

void assignUtf8(std::string& text, std::string_view bytes) {
  text.clear();
  size_t taken = 0;
  for (size_t at = 0; at < bytes.size();) {
    int size = characterSize(bytes.substr(at));
    if (size < 0) {
      text.append(bytes, taken, at - taken).append("\uFFFD");
      taken = at - size;
    }
    at += std::abs(size);
  }
  text.append(bytes, taken);
}

}  // namespace client
