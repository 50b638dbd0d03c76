#include "core/texts/filter_msg.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <unordered_set>

#include "engine/log.h"
#include "engine/texts/utf8.h"

namespace client {
namespace {

struct Free {
  void operator()(pcre2_code* code) const { pcre2_code_free(code); }
  void operator()(pcre2_match_data* data) const { pcre2_match_data_free(data); }
};
using Code = std::unique_ptr<pcre2_code, Free>;

PCRE2_SPTR units(std::string_view text) { return reinterpret_cast<PCRE2_SPTR>(text.data()); }

std::string reason(int error) {
  char text[128];
  pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof text);
  return text;
}

// Throws a sentence that says what is wrong with the pattern.
Code compile(const std::string& pattern) {
  int error;
  size_t place;
  constexpr uint32_t options = PCRE2_UTF | PCRE2_MATCH_INVALID_UTF | PCRE2_UCP;
  Code code(pcre2_compile(units(pattern), pattern.size(), options, &error, &place, nullptr));
  if (!code) throw std::invalid_argument(reason(error));
  return code;
}

bool fitsAnyText(const Code& code) {
  uint32_t fitsEmpty;
  pcre2_pattern_info(code.get(), PCRE2_INFO_MATCHEMPTY, &fitsEmpty);
  return fitsEmpty;
}

bool isBlank(char32_t c) {
  return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
         c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

std::u32string withoutBlanksAround(std::u32string word) {
  while (!word.empty() && isBlank(word.back())) word.pop_back();
  size_t start = 0;
  while (start < word.size() && isBlank(word[start])) ++start;
  return word.substr(start);
}

std::string patternOf(std::u32string_view word) {
  std::string pattern;
  for (char32_t c : word) {
    if (isBlank(c)) {
      pattern += "\\s*";
    } else {
      if (c == '(' || c == ')') pattern += '\\';
      append(pattern, c);
    }
  }
  return pattern;
}

}  // namespace

// Words that are looked for together, as one pattern.
class FilterMsg::Words {
 public:
  bool isFull() const { return patterns_.size() > 10'000; }  // a pattern has a greatest size
  void add(const std::string& pattern) {
    patterns_ += (patterns_.empty() ? "" : "|") + pattern;
    code_.reset();
  }
  bool isIn(std::string_view text) const {
    std::unique_ptr<pcre2_match_data, Free> found(pcre2_match_data_create(1, nullptr));
    return pcre2_match(code(), units(text), text.size(), 0, 0, found.get(), nullptr) >= 0;
  }

  // Whether it changed anything.
  bool mask(std::string& text) const {
    std::string masked(text.size() + 1, 0);
    size_t size = masked.size();
    int count = pcre2_substitute(code(), units(text), text.size(), 0, PCRE2_SUBSTITUTE_GLOBAL, nullptr, nullptr,
                                 units("*"), 1, reinterpret_cast<PCRE2_UCHAR*>(masked.data()), &size);
    if (count <= 0) return false;
    masked.resize(size);
    text = std::move(masked);
    return true;
  }

 private:
  const pcre2_code* code() const {
    // In a text that lets the pattern try more ways than this, the words are not found.
    if (!code_) code_ = compile("(*LIMIT_MATCH=100000)" + patterns_);
    return code_.get();
  }

  std::string patterns_;
  mutable Code code_;  // made when first needed
};

FilterMsg::FilterMsg() = default;
FilterMsg::~FilterMsg() = default;

void FilterMsg::CreateRegExpStr(std::string_view str) {
  while (!str.empty()) {
    size_t end = std::min(str.find('\n'), str.size());
    AddWord(str.substr(0, end));
    str.remove_prefix(std::min(end + 1, str.size()));
  }
}

void FilterMsg::AddWord(std::string_view word) {
  std::u32string characters = withoutBlanksAround(toCharacters(word));
  if (characters.empty()) return;
  std::string pattern = patternOf(characters);
  try {
    if (fitsAnyText(compile(pattern))) throw std::invalid_argument("it fits any text");
  } catch (const std::invalid_argument& error) {
    logError("The word filter can't use \"{}\": {}", pattern, error.what());
    return;
  }
  auto& words = wordMap_[characters[0]];
  if (words.empty() || words.back().isFull()) words.emplace_back();
  words.back().add(pattern);
}

std::span<const FilterMsg::Words> FilterMsg::wordsWith(char32_t first) const {
  auto found = first == '*' ? wordMap_.end() : wordMap_.find(first);
  if (found == wordMap_.end()) return {};
  return found->second;
}

std::string FilterMsg::GetFilterStr(std::string_view str) const {
  std::string text(str);
  std::unordered_set<const Words*> missing;  // from the text as it is now
  size_t next = 0;
  for (size_t place = 1; next < text.size(); ++place) {
    bool masked = false;
    for (const Words& words : wordsWith(nextCharacter(text, next))) {
      if (!missing.insert(&words).second || !words.mask(text)) continue;
      masked = true;
      missing.clear();
    }
    if (!masked) continue;
    next = 0;
    for (size_t i = 0; i < place && next < text.size(); ++i) nextCharacter(text, next);
  }
  return text;
}

bool FilterMsg::Validate(std::string_view str) const {
  std::unordered_set<const Words*> missing;
  for (size_t next = 0; next < str.size();) {
    for (const Words& words : wordsWith(nextCharacter(str, next))) {
      if (missing.insert(&words).second && words.isIn(str)) return true;
    }
  }
  return false;
}

}  // namespace client
