#pragma once
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace client {

// A list of words that are not allowed. Each is a pattern: a blank in it fits any number of blanks, "(" and ")" mean
// themselves, everything else is a regular expression.
class FilterMsg {
 public:
  FilterMsg();
  ~FilterMsg();

  void CreateRegExpStr(std::string_view str);  // adds a word per line
  void AddWord(std::string_view word);
  std::string GetFilterStr(std::string_view str) const;  // with "*" in place of each word
  bool Validate(std::string_view str) const;             // whether the text has such a word

 private:
  class Words;
  std::span<const Words> wordsWith(char32_t first) const;

  // Words by their first character, so that a text is only searched for those that can be in it.
  std::unordered_map<char32_t, std::vector<Words>> wordMap_;
};

}  // namespace client
