#include "engine/values/json.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <functional>
#include <new>
#include <vector>

#include "engine/texts/number_text.h"
#include "engine/texts/utf8.h"

namespace engine {

constexpr int deepest = 500;  // lists and maps within each other

// ---- what is shared ------------------------------------------------------------------------------------------------

struct Json::LongText : Shared {
  static LongText* make(std::string_view text) {
    auto* made = new (::operator new(sizeof(LongText) + text.size())) LongText;
    made->size = text.size();
    std::memcpy(made + 1, text.data(), text.size());
    return made;
  }
  std::string_view text() const { return {reinterpret_cast<const char*>(this + 1), size}; }
  size_t size;
};

struct Json::List : Shared {
  std::vector<Json> items;
};

struct Json::Map : Shared {
  const Json* find(std::string_view key) const {
    if (!slots.empty()) {
      const Slot& slot = slotOf(key, hashOf(key));
      return slot.entry ? &entries[slot.entry - 1].value : nullptr;
    }
    for (const Entry& entry : entries) {
      if (entry.key.text() == key) return &entry.value;
    }
    return nullptr;
  }

  void set(Json key, Json value) {
    if (const Json* present = find(key.text())) {
      const_cast<Json&>(*present) = std::move(value);
      return;
    }
    entries.push_back({std::move(key), std::move(value)});
    if (entries.size() > few && entries.size() * 2 > slots.size()) {
      reserveSlots(entries.size() * 2);
    } else if (!slots.empty()) {
      enter(entries.size());
    }
  }

  void erase(std::string_view key) {
    bool erased = std::erase_if(entries, [&](const Entry& entry) { return entry.key.text() == key; });
    if (erased && !slots.empty()) reserveSlots(std::max(entries.size(), few));
  }

  void reserve(size_t count) {
    entries.reserve(count);
    if (count > few) reserveSlots(count);
  }

  std::vector<Entry> entries;

 private:
  static constexpr size_t few = 32;  // so many are found sooner without slots
  struct Slot {
    uint32_t hash = 0;
    uint32_t entry = 0;  // its number from 1; 0 in an empty slot
  };

  static uint32_t hashOf(std::string_view key) { return uint32_t(std::hash<std::string_view>()(key)); }

  // The slot of a key, or the empty one where it belongs. At least half of the slots are empty.
  const Slot& slotOf(std::string_view key, uint32_t hash) const {
    for (size_t i = hash;; ++i) {
      const Slot& slot = slots[i & (slots.size() - 1)];
      if (!slot.entry || (slot.hash == hash && entries[slot.entry - 1].key.text() == key)) return slot;
    }
  }
  void enter(size_t number) {
    std::string_view key = entries[number - 1].key.text();
    uint32_t hash = hashOf(key);
    const_cast<Slot&>(slotOf(key, hash)) = {hash, uint32_t(number)};
  }
  void reserveSlots(size_t count) {
    slots.assign(std::bit_ceil(count * 2), {});
    for (size_t number = 1; number <= entries.size(); ++number) enter(number);
  }

  std::vector<Slot> slots;
};

void Json::free() {
  switch (kind()) {
    case Kind::list:
      return delete &as<List>();
    case Kind::map:
      return delete &as<Map>();
    default:
      return ::operator delete(&as<LongText>());
  }
}

// ---- values --------------------------------------------------------------------------------------------------------

const Json Json::null;

Json::Json(std::string_view text) {
  if (text.size() > sizeof bits_.bytes) {
    *this = Json(Kind::text, LongText::make(text));
    return;
  }
  bits_.kind = Kind::text;
  bits_.size = uint8_t(text.size());
  std::copy(text.begin(), text.end(), bits_.bytes);
}

Json Json::list(std::initializer_list<Json> items) {
  auto* list = new List;
  list->items = items;
  return {Kind::list, list};
}

Json Json::map(std::initializer_list<Entry> entries) {
  auto* map = new Map;
  for (const Entry& entry : entries) map->set(entry.key, entry.value);
  return {Kind::map, map};
}

void Json::erase(std::string_view key) {
  if (isMap()) as<Map>().erase(key);
}

void Json::replace(size_t index, Json item) { as<List>().items[index] = std::move(item); }

void Json::removeLast() { as<List>().items.pop_back(); }

std::string_view Json::text() const {
  if (kind() != Kind::text) return {};
  if (isShared()) return as<LongText>().text();
  return {bits_.bytes, bits_.size};
}

std::optional<int64_t> Json::toInteger() const {
  switch (kind()) {
    case Kind::integer:
      return integer();
    case Kind::real:
      if (std::trunc(real()) != real() || std::abs(real()) >= 0x1p63) return {};
      return int64_t(real());
    case Kind::text:
      return numberIn<int64_t>(text());
    default:
      return {};
  }
}

std::optional<double> Json::toReal() const {
  switch (kind()) {
    case Kind::integer:
      return double(integer());
    case Kind::real:
      return real();
    case Kind::text:
      return numberIn<double>(text());
    default:
      return {};
  }
}

std::string Json::toText() const {
  switch (kind()) {
    case Kind::null:
      return "";
    case Kind::flag:
      return flag() ? "True" : "False";
    case Kind::text:
      return std::string(text());
    default:
      return toJson();
  }
}

const Json& Json::operator[](std::string_view key) const {
  const Json* value = isMap() ? as<Map>().find(key) : nullptr;
  return value ? *value : null;
}

std::span<const Json> Json::items() const {
  return isList() ? std::span<const Json>(as<List>().items) : std::span<const Json>();
}

std::span<const Json::Entry> Json::entries() const {
  return isMap() ? std::span<const Entry>(as<Map>().entries) : std::span<const Entry>();
}

void Json::add(Json item) {
  if (!isList()) throw std::logic_error("only a list takes items");
  as<List>().items.push_back(std::move(item));
}

void Json::set(std::string_view key, Json value) {
  if (!isMap()) throw std::logic_error("only a map takes keys");
  as<Map>().set(key, std::move(value));
}

// ---- reading -------------------------------------------------------------------------------------------------------

class JsonReader {
 public:
  explicit JsonReader(std::string_view text) : start_(text.data()), next_(start_), end_(start_ + text.size()) {}

  Json whole() {
    Json value = read();
    if (skipBlanks() != 0 || next_ != end_) fail("the end was expected");
    return value;
  }

 private:
  [[noreturn]] void fail(const char* what) const {
    throw JsonError("line " + std::to_string(1 + std::count(start_, next_, '\n')) + ": " + what);
  }

  // The first character that is no blank, 0 at the end.
  char skipBlanks() {
    while (next_ != end_ && (*next_ == ' ' || *next_ == '\n' || *next_ == '\t' || *next_ == '\r')) ++next_;
    return next_ == end_ ? 0 : *next_;
  }

  Json read() {
    switch (skipBlanks()) {
      case '{':
        return readMap();
      case '[':
        return readList();
      case '"':
        return readText();
      case 't':
        return readWord("true", true);
      case 'f':
        return readWord("false", false);
      case 'n':
        return readWord("null", nullptr);
      default:
        return readNumber();
    }
  }

  Json readWord(std::string_view word, Json value) {
    if (!std::string_view(next_, end_).starts_with(word)) fail("a value was expected");
    next_ += word.size();
    return value;
  }

  // Goes into a list or map, reads its parts up to the closing mark and goes out.
  template <class Part>
  void readParts(char close, Part part) {
    if (++depth_ > deepest) fail("too many lists and maps within each other");
    ++next_;
    if (skipBlanks() != close) {
      while (true) {
        part();
        char mark = skipBlanks();
        if (mark == close) break;
        if (mark != ',') fail(close == ']' ? "',' or ']' was expected" : "',' or '}' was expected");
        ++next_;
      }
    }
    ++next_;
    --depth_;
  }

  // Parts wait in one common stack until their number is known.
  Json readList() {
    size_t first = waiting_.size();
    readParts(']', [&] { waiting_.push_back(read()); });
    auto* list = new Json::List;
    Json value(Json::Kind::list, list);
    list->items.assign(std::move_iterator(waiting_.begin() + first), std::move_iterator(waiting_.end()));
    waiting_.resize(first);
    return value;
  }

  Json readMap() {
    size_t first = waiting_.size();
    readParts('}', [&] {
      if (skipBlanks() != '"') fail("a key was expected");
      waiting_.push_back(readText());
      if (skipBlanks() != ':') fail("':' was expected");
      ++next_;
      waiting_.push_back(read());
    });
    auto* map = new Json::Map;
    Json value(Json::Kind::map, map);
    map->reserve((waiting_.size() - first) / 2);
    for (size_t i = first; i < waiting_.size(); i += 2) map->set(std::move(waiting_[i]), std::move(waiting_[i + 1]));
    waiting_.resize(first);
    return value;
  }

  Json readText() {
    const char* begin = ++next_;
    while (next_ != end_ && *next_ != '"' && *next_ != '\\') ++next_;
    if (next_ != end_ && *next_ == '"') return std::string_view(begin, next_++);
    std::string text(begin, next_);
    while (next_ != end_ && *next_ != '"') {
      if (*next_ == '\\') {
        readEscape(text);
      } else {
        text += *next_++;
      }
    }
    if (next_ == end_) fail("a text has no end");
    ++next_;
    return text;
  }

  void readEscape(std::string& text) {
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    char letter = ++next_ == end_ ? 0 : *next_++;
    if (letter == 'u') return append(text, readCodePoint());
    size_t meaning = letters.find(letter);
    if (meaning == letters.npos) fail("a text has an unknown escape");
    text += meanings[meaning];
  }

  // Some characters take a pair of escapes; half a pair means nothing.
  char32_t readCodePoint() {
    char32_t code = readHex();
    if (code < 0xD800 || code >= 0xE000) return code;
    const char* second = next_;
    if (code < 0xDC00 && std::string_view(next_, end_).starts_with("\\u")) {
      next_ += 2;
      char32_t low = readHex();
      if (low >= 0xDC00 && low < 0xE000) return 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
    }
    next_ = second;
    return malformedCharacter;
  }

  uint32_t readHex() {
    uint32_t code = 0;
    const char* digitsEnd = next_ + std::min<ptrdiff_t>(4, end_ - next_);
    if (std::from_chars(next_, digitsEnd, code, 16).ptr != next_ + 4) fail("four hexadecimal digits were expected");
    next_ += 4;
    return code;
  }

  Json readNumber() {
    const char* begin = next_;
    bool whole = true;
    for (; next_ != end_; ++next_) {
      if (*next_ == '.' || *next_ == 'e' || *next_ == 'E') {
        whole = false;
      } else if ((*next_ < '0' || *next_ > '9') && *next_ != '-' && *next_ != '+') {
        break;
      }
    }
    return whole ? numberFrom<int64_t>(begin) : numberFrom<double>(begin);
  }

  template <class Number>
  Json numberFrom(const char* begin) {
    Number number;
    auto [end, error] = std::from_chars(begin, next_, number);
    bool tooLong = error == std::errc::result_out_of_range;
    if (tooLong && end == next_ && std::is_integral_v<Number>) return std::string_view(begin, next_);
    if (error != std::errc() || end != next_) {
      next_ = begin;
      fail("a value was expected");
    }
    return number;
  }

  const char* start_;
  const char* next_;
  const char* end_;
  int depth_ = 0;
  std::vector<Json> waiting_;
};

Json Json::parse(std::string_view text) { return JsonReader(text).whole(); }

// ---- writing -------------------------------------------------------------------------------------------------------

namespace {

void writeText(std::string& out, std::string_view text) {
  out += '"';
  size_t written = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned char c = text[i];
    if (c >= ' ' && c != '"' && c != '\\') continue;
    out.append(text, written, i - written);
    written = i + 1;
    if (c == '\n') {
      out += "\\n";
    } else if (c >= ' ') {
      out += {'\\', char(c)};
    } else {
      out += {'\\', 'u', '0', '0', char('0' + (c >> 4)), "0123456789abcdef"[c & 15]};
    }
  }
  out.append(text, written);
  out += '"';
}

void write(std::string& out, const Json& value, int depth) {
  if (depth > deepest) throw JsonError("too many lists and maps within each other");
  switch (value.kind()) {
    case Json::Kind::null:
      out += "null";
      break;
    case Json::Kind::flag:
      out += value.flag() ? "true" : "false";
      break;
    case Json::Kind::integer:
      out += std::to_string(value.integer());
      break;
    case Json::Kind::real:
      if (!std::isfinite(value.real())) throw JsonError("an infinite number has no JSON form");
      out += numberText(value.real());
      break;
    case Json::Kind::text:
      writeText(out, value.text());
      break;
    case Json::Kind::list: {
      char mark = '[';
      for (const Json& item : value.items()) {
        out += std::exchange(mark, ',');
        write(out, item, depth + 1);
      }
      out += mark == '[' ? "[]" : "]";
      break;
    }
    case Json::Kind::map: {
      char mark = '{';
      for (const auto& [key, part] : value.entries()) {
        out += std::exchange(mark, ',');
        writeText(out, key.text());
        out += ':';
        write(out, part, depth + 1);
      }
      out += mark == '{' ? "{}" : "}";
      break;
    }
  }
}

}  // namespace

std::string Json::toJson() const {
  std::string out;
  write(out, *this, 0);
  return out;
}

}  // namespace engine
