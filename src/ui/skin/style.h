#pragma once
#include <set>
#include <string>
#include <string_view>

#include "engine/texts/string_map.h"

namespace client {

// Which sprite a widget of a style shows in each of its states.
class Style {
 public:
  void init();
  static std::string getKey(std::string_view name, std::string_view key);       // "name.key", for messages
  void push(const std::string& name, const std::string& key, std::string val);  // throws when there is one already
  const std::string& getValue(std::string_view name, std::string_view key);     // throws when there is none
  // Null when there is none, which is logged once: a widget then keeps its present sprite.
  const std::string* spriteOf(std::string_view name, std::string_view key);

 private:
  const std::string* find(std::string_view name, std::string_view key);
  StringMap<StringMap<std::string>> sprites_;
  std::set<std::string> reported_;
};

}  // namespace client
