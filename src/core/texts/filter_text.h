#pragma once
#include <optional>
#include <string>

#include "core/texts/filter_msg.h"
#include "engine/objects/shared.h"

namespace engine {
template <class T>
class Class;
}

namespace client {

// Finds words that are not allowed in what players write.
class FilterText : public Shared {
 public:
  // What the text is for. Both kinds have the same words.
  static constexpr int ROLE = 0;
  static constexpr int CHAT = 1;

  FilterText();  // reads the word lists, once
  // The text with "*" in place of each word. Without a text, or for an unknown type, there is no result.
  std::optional<std::string> GetFilterStr(const std::optional<std::string>& str, int type) const;
  bool IsInvalid(const std::string& str, bool isShieldSpace, int type) const;  // `isShieldSpace` forbids blanks as well

 private:
  FilterMsg words_;
};
void describe(Class<FilterText> c);

}  // namespace client
