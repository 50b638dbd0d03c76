#pragma once
#include <initializer_list>
#include <string_view>

namespace client {

// Tells the player something in one line, by the key of its text. "{0}" … are filled in.
void showAlertLine(int textKey, std::initializer_list<std::string_view> values = {});

// The keys of lines that several places show.
inline constexpr int bagIsFull = 101818;

}  // namespace client
