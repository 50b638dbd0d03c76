#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

namespace client {

// Texts in the player's language, and texts put together.
struct LanUtil {
  static std::string getValue(const std::string& key);  // the key itself when it has no text
  static std::string getValue(int key) { return getValue(std::to_string(key)); }

  // The first text, with "{1}" replaced by the second, then "{2}" by the third and so on: a value may hold a later
  // mark.
  static std::string formateStr(std::initializer_list<std::string_view> arr);
  // Joins the texts, with nothing between them.
  static std::string StringProfile(std::initializer_list<std::string_view> arr);
};

}  // namespace client
