#include "engine/values/json.h"

#include <fmt/format.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <memory>
#include <new>
#include <vector>

#include "engine/objects/free_in_turn.h"
#include "engine/texts/byte_order_mark.h"
#include "engine/texts/number_text.h"
#include "engine/texts/text_hash.h"

namespace engine {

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
    if (const Json* present = slots.empty() && !key.isShared() ? findShort(key) : find(key.text())) {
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

  // Equal short texts have equal bits. Reading a table asks this for each pair of keys of each row.
  const Json* findShort(const Json& key) const {
    for (const Entry& entry : entries) {
      if (std::memcmp(&entry.key.bits_, &key.bits_, sizeof(Bits)) == 0) return &entry.value;
    }
    return nullptr;
  }

  static uint32_t hashOf(std::string_view key) { return uint32_t(TextHash()(key)); }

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
      return freeInTurn(std::unique_ptr<List>(&as<List>()));
    case Kind::map:
      return freeInTurn(std::unique_ptr<Map>(&as<Map>()));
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

template <class T>
static std::shared_ptr<void> madeLarger(std::vector<T>& parts) {
  if (parts.size() < parts.capacity()) return nullptr;
  auto before = std::make_shared<std::vector<T>>();
  before->reserve(parts.size() * 2 + 4);
  before->assign(parts.begin(), parts.end());
  before->swap(parts);
  return before;
}

std::shared_ptr<void> Json::makeRoom() {
  if (isList()) return madeLarger(as<List>().items);
  return isMap() ? madeLarger(as<Map>().entries) : nullptr;
}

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

// Builds the tree from the parser's events. Parts wait in one common stack until their number is known.
class JsonReader : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, JsonReader> {
 public:
  rapidjson::ParseResult read(std::string text) {  // the parser unescapes strings in place
    constexpr unsigned flags = rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag;
    waiting_.clear();
    depth_ = 0;
    values_ = 0;
    rapidjson::InsituStringStream stream(text.data());
    auto result = rapidjson::Reader().Parse<flags>(stream, *this);
    if (!result.IsError() && stream.Tell() != text.size()) {  // a null character
      result.Set(rapidjson::kParseErrorDocumentRootNotSingular, stream.Tell());
    }
    return result;
  }
  Json tree() { return std::move(waiting_.back()); }
  // Where the limits end the parsing.
  const char* excess() const {
    if (values_ > Json::mostValues) return "too many values";
    return depth_ > Json::deepest ? "too many lists and maps within each other" : nullptr;
  }

  bool Null() { return add(nullptr); }
  bool Bool(bool flag) { return add(flag); }
  bool String(const char* text, size_t size, bool) { return add(std::string_view(text, size)); }

  bool RawNumber(const char* text, size_t size, bool) {
    const char* end = text + size;
    int64_t integer;
    if (auto [stop, error] = std::from_chars(text, end, integer); stop == end) {
      return error == std::errc() ? add(integer) : add(std::string_view(text, size));
    }
    double real;
    return std::from_chars(text, end, real).ec == std::errc() && add(real);
  }

  bool StartArray() { return ++depth_ <= Json::deepest; }
  bool EndArray(size_t count) {
    auto* list = new Json::List;
    Json value(Json::Kind::list, list);
    list->items.assign(std::move_iterator(waiting_.end() - count), std::move_iterator(waiting_.end()));
    return close(count, std::move(value));
  }

  bool StartObject() { return ++depth_ <= Json::deepest; }
  bool EndObject(size_t count) {
    auto* map = new Json::Map;
    Json value(Json::Kind::map, map);
    map->reserve(count);
    for (auto key = waiting_.end() - 2 * count; key != waiting_.end(); key += 2) {
      map->set(std::move(key[0]), std::move(key[1]));
    }
    return close(2 * count, std::move(value));
  }

 private:
  template <class T>
  bool add(T&& value) {
    waiting_.emplace_back(std::forward<T>(value));
    return ++values_ <= Json::mostValues;
  }
  bool close(size_t parts, Json whole) {
    --depth_;
    waiting_.resize(waiting_.size() - parts);
    return add(std::move(whole));
  }

  int depth_ = 0;
  size_t values_ = 0;
  std::vector<Json> waiting_;
};

namespace {

// Tables written by hand hold things that the parser refuses: tabs and line breaks inside strings, half a surrogate
// pair, zeros before a number. This is the same text in strict JSON.
class StrictText {
 public:
  explicit StrictText(std::string_view rest) {
    while (!rest.empty()) rest.remove_prefix(inString_ ? copyFromString(rest) : copy(rest));
  }
  size_t lineAt(size_t offset) const { return 1 + (std::ranges::lower_bound(breaks_, offset) - breaks_.begin()); }

  std::string text;

 private:
  static bool isDigit(char c) { return c >= '0' && c <= '9'; }
  static bool startsWithSurrogate(std::string_view rest, unsigned first) {
    unsigned code = 0;
    if (rest.size() >= 6 && rest.starts_with("\\u")) std::from_chars(rest.data() + 2, rest.data() + 6, code, 16);
    return code >= first && code < first + 0x400;
  }

  // These return how many characters they have used.
  size_t copy(std::string_view rest) {
    const bool inNumber = !text.empty() && (isDigit(text.back()) || text.back() == '.');
    if (!inNumber && rest[0] == '0' && rest.size() > 1 && isDigit(rest[1])) return 1;
    return keep(rest.substr(0, 1));
  }
  size_t copyFromString(std::string_view rest) {
    if (uint8_t(rest[0]) < ' ') {
      if (rest[0] == '\n') breaks_.push_back(text.size());
      text += fmt::format("\\u{:04x}", int(rest[0]));
      return 1;
    }
    const bool high = startsWithSurrogate(rest, 0xD800);
    if (high && startsWithSurrogate(rest.substr(6), 0xDC00)) return keep(rest.substr(0, 12));
    if (!high) return keep(rest.substr(0, rest[0] == '\\' ? 2 : 1));
    text += "\uFFFD";
    return 6;
  }
  size_t keep(std::string_view part) {
    if (part == "\n") breaks_.push_back(text.size());
    if (part == "\"") inString_ = !inString_;
    text += part;
    return part.size();
  }

  bool inString_ = false;
  std::vector<size_t> breaks_;  // where the lines of the original end
};

const char* inWords(rapidjson::ParseErrorCode error) {
  using namespace rapidjson;
  constexpr std::pair<ParseErrorCode, const char*> words[] = {
      {kParseErrorDocumentRootNotSingular, "the end was expected"},
      {kParseErrorObjectMissName, "a key was expected"},
      {kParseErrorObjectMissColon, "':' was expected"},
      {kParseErrorObjectMissCommaOrCurlyBracket, "',' or '}' was expected"},
      {kParseErrorArrayMissCommaOrSquareBracket, "',' or ']' was expected"},
      {kParseErrorStringUnicodeEscapeInvalidHex, "four hexadecimal digits were expected"},
      {kParseErrorStringEscapeInvalid, "a text has an unknown escape"},
      {kParseErrorStringMissQuotationMark, "a text has no end"},
  };
  for (auto [code, text] : words) {
    if (code == error) return text;
  }
  return "a value was expected";
}

}  // namespace

Json Json::parse(std::string_view text) {
  text = withoutByteOrderMark(text);
  JsonReader reader;
  auto result = reader.read(std::string(text));
  if (!result.IsError()) return reader.tree();
  const StrictText strict(reader.excess() ? text.substr(0, result.Offset()) : text);
  if (!reader.excess()) result = reader.read(strict.text);
  if (!result.IsError()) return reader.tree();
  const char* excess = reader.excess();
  throw JsonError(fmt::format("line {}: {}", strict.lineAt(result.Offset()), excess ? excess : inWords(result.Code())));
}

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
  if (depth > Json::deepest) throw JsonError("too many lists and maps within each other");
  if (out.size() > Json::longest) throw JsonError("the text gets too long");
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
