#pragma once
#include <string>
#include <string_view>

namespace engine {

// Texts are UTF-8; where characters count, they are taken apart first. What is malformed becomes U+FFFD.
std::u32string toCharacters(std::string_view utf8);
std::string toUtf8(std::u32string_view characters);

inline constexpr char32_t malformedCharacter = 0xFFFD;

// Reads the character at `at` and moves `at` behind it.
char32_t nextCharacter(std::string_view utf8, size_t& at);
void append(std::string& utf8, char32_t character);

}  // namespace engine
