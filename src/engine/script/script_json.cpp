/*
 * Writes Lua values as JSON text and reads them back, as a Lua module. `encode` lets a JsonWriter
 * walk the value on the Lua stack and append to a string; `decode` lets a JsonTextReader walk the
 * text and leave one value on the stack. The functions of one instance share a Settings userdata
 * as their upvalue, so a change made by a settings function holds for the later calls of that
 * instance. `new` opens another instance with default settings. The safe module wraps `encode` and
 * `decode`, so that a failure returns nil and the error.
 */
#include "engine/script/script_json.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <climits>
#include <cmath>
#include <cstring>
#include <lua.hpp>
#include <string>
#include <string_view>
#include <utility>

#include "engine/script/script_live_tables.h"
#include "engine/script/script_stack.h"
#include "engine/texts/lower_case.h"
#include "engine/texts/utf8.h"
#include "engine/values/json.h"

namespace engine {
namespace {

constexpr int deepest = 5000;  // whatever the scripts set: each level takes from our own stack

// Their addresses stand for `empty_array`, and lead to the two metatables in the registry.
const char emptyArray = 0, arrayMetatable = 0, emptyArrayMetatable = 0;

// Those of one instance of the module.
struct Settings {
  // In the order of the words in encodeInvalidNumbers, which casts the index of a word to this
  // type.
  enum class Invalid { refused, written, null };

  bool sparseAsObject = true;
  int sparseRatio = 2, sparseSafe = 10;
  int encodeDepth = 1000, decodeDepth = 1000;
  int precision = 14;
  Invalid encodeInvalid = Invalid::refused;
  bool decodeInvalid = true;
  bool keepBuffer = true;
  bool emptyAsObject = true;
  bool escapeSlash = true;
  bool skipUnsupported = false;
  bool markArrays = false;
};

// Only for functions that have the userdata as their first upvalue; callSafely has the wrapped
// function there.
Settings& settingsOf(lua_State* state) { return *static_cast<Settings*>(lua_touserdata(state, lua_upvalueindex(1))); }

// ---- writing

class JsonWriter {
 public:
  JsonWriter(lua_State* state, const Settings& settings, std::string& out)
      : state_(state), settings_(settings), out_(out) {}

  // False for what has no JSON and is to be skipped.
  bool write(int index, int depth = 0) {
    // A few tables that stand in many places of each other make any number of values, and so does a list of gaps.
    if (++values_ > Json::mostValues || out_.size() > Json::longest) throw JsonError("the text gets too long");
    // Where this returns false nothing was appended, so the callers only take back their own comma
    // and key.
    switch (lua_type(state_, index)) {
      case LUA_TNIL:
        out_ += "null";
        return true;
      case LUA_TBOOLEAN:
        out_ += lua_toboolean(state_, index) ? "true" : "false";
        return true;
      case LUA_TNUMBER:
        writeNumber(index);
        return true;
      case LUA_TSTRING: {
        size_t size;
        const char* text = lua_tolstring(state_, index, &size);
        writeText({text, size});
        return true;
      }
      case LUA_TTABLE:
        writeTable(index, depth + 1);
        return true;
      case LUA_TLIGHTUSERDATA:
        // The null pointer is the module's `null`. Light userdata with another address has no JSON
        // and is treated like a function.
        if (const void* mark = lua_touserdata(state_, index); !mark || mark == &emptyArray) {
          out_ += mark ? "[]" : "null";
          return true;
        }
        [[fallthrough]];
      default:
        if (settings_.skipUnsupported) return false;
        throw JsonError(fmt::format("JSON has no {}", luaL_typename(state_, index)));
    }
  }

 private:
  void writeNumber(int index) {
    if (lua_isinteger(state_, index)) {
      out_ += std::to_string(lua_tointeger(state_, index));
      return;
    }
    const double number = lua_tonumber(state_, index);
    if (std::isfinite(number)) {
      // Whole ones stay exact: the ids of scripts that know one kind of number only.
      const bool isWhole = std::trunc(number) == number && std::abs(number) < 0x1p63;
      // 1e15 becomes 1000000000000000, though it has more digits than the default precision. 1e20
      // takes the other form and becomes 1e+20, as the cast to int64_t can't hold it.
      out_ += isWhole ? std::to_string(int64_t(number)) : fmt::format("{:.{}g}", number, settings_.precision);
    } else if (settings_.encodeInvalid == Settings::Invalid::refused) {
      throw JsonError("JSON has no infinite numbers");
    } else if (settings_.encodeInvalid == Settings::Invalid::null) {
      out_ += "null";
    } else {
      // NaN is asked for first because it compares false with 0 and would come out as "-Infinity".
      // The reader takes these words back while `decodeInvalid` is on.
      out_ += std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity";
    }
  }

  void writeText(std::string_view text) {
    out_ += '"';
    for (const char c : text) {
      // Both texts run in parallel: the letter at the place of a character is what follows its
      // backslash.
      constexpr std::string_view special = "\"\\/\b\f\n\r\t", letters = "\"\\/bfnrt";
      if (const size_t found = special.find(c); found != special.npos && (c != '/' || settings_.escapeSlash)) {
        out_ += {'\\', letters[found]};
      } else if (uint8_t(c) < ' ' || c == 127) {
        out_ += fmt::format("\\u{:04x}", int(c));
      } else {
        out_ += c;
      }
    }
    out_ += '"';
  }

  void writeTable(int table, int depth) {
    // The outermost table has depth 1. The stack needs room on each level for a key, its value and
    // the two metatables that are compared.
    if (depth > std::min(settings_.encodeDepth, deepest) || !lua_checkstack(state_, 8)) {
      throw JsonError("the table is nested too deeply");
    }
    // Comes before the reads below, which are raw and call no metamethods.
    makePlain(state_, table);
    // A marked table is a list whatever it holds: its gaps aren't counted, and keys outside its
    // raw length are left out.
    if (hasMetatable(table, &arrayMetatable)) return writeList(table, lua_Integer(lua_rawlen(state_, table)), depth);
    // An empty table has length 0 and becomes {}, unless `emptyAsObject` is off or it has the
    // metatable for empty arrays. That metatable changes nothing once the table has values.
    const lua_Integer length = listLength(table);
    const bool isList =
        length > 0 || (length == 0 && (!settings_.emptyAsObject || hasMetatable(table, &emptyArrayMetatable)));
    isList ? writeList(table, length, depth) : writeObject(table, depth);
  }

  bool hasMetatable(int table, const char* key) {
    // Nothing is pushed when there is no metatable, so nothing must be popped.
    if (!lua_getmetatable(state_, table)) return false;
    lua_rawgetp(state_, LUA_REGISTRYINDEX, key);
    const bool isIt = lua_rawequal(state_, -1, -2);
    lua_pop(state_, 2);
    return isIt;
  }

  // How long a table is when it is a list: without gaps, or with so few that nulls may fill them. Otherwise -1.
  lua_Integer listLength(int table) {
    lua_Integer highest = 0, count = 0;
    for (lua_pushnil(state_); lua_next(state_, table); lua_pop(state_, 1), ++count) {
      // The type is asked for first, since lua_tointeger would also convert the text "1". A key
      // like 1.5 gives 0, so it makes the table an object.
      const lua_Integer index = lua_type(state_, -2) == LUA_TNUMBER ? lua_tointeger(state_, -2) : 0;
      if (index < 1) {
        // Leaving lua_next early leaves the key and the value on the stack.
        lua_pop(state_, 2);
        return -1;
      }
      highest = std::max(highest, index);
    }
    const int ratio = settings_.sparseRatio;
    // With ratio 2 and safe length 10, the keys 1, 2, 3 and 12 are sparse: 12 is more than 4 * 2
    // and more than 10. The keys 1 and 10 are not, and the gap is filled with nulls. Ratio 0
    // switches the check off.
    const bool isSparse = ratio > 0 && highest > count * ratio && highest > settings_.sparseSafe;
    if (isSparse && !settings_.sparseAsObject) throw JsonError("the list has too many gaps");
    return isSparse ? -1 : highest;
  }

  void writeList(int table, lua_Integer length, int depth) {
    out_ += '[';
    const size_t start = out_.size();
    for (lua_Integer i = 1; i <= length; ++i) {
      const size_t before = out_.size();
      // Asks for text and not for `i`, as the first values may have been skipped.
      if (before > start) out_ += ',';
      lua_rawgeti(state_, table, i);
      // A skipped value leaves no null: its comma goes too, and the later values move up. A list
      // of a function and 1 becomes [1].
      if (!write(lua_gettop(state_), depth)) out_.resize(before);
      lua_pop(state_, 1);
    }
    out_ += ']';
  }

  void writeObject(int table, int depth) {
    out_ += '{';
    const size_t start = out_.size();
    for (lua_pushnil(state_); lua_next(state_, table); lua_pop(state_, 1)) {
      const size_t before = out_.size();
      if (before > start) out_ += ',';
      if (lua_type(state_, -2) == LUA_TSTRING) {
        write(lua_gettop(state_) - 1);
      } else if (lua_type(state_, -2) == LUA_TNUMBER) {
        // The key is formatted from its number. lua_tolstring would turn the key on the stack into
        // a text, and lua_next could not go on from it.
        out_ += '"';
        writeNumber(lua_gettop(state_) - 1);
        out_ += '"';
      } else {
        throw JsonError("a key must be a text or number");
      }
      out_ += ':';
      // Takes back the comma, the key and the colon of a skipped value.
      if (!write(lua_gettop(state_), depth)) out_.resize(before);
    }
    out_ += '}';
  }

  lua_State* state_;
  const Settings& settings_;
  std::string& out_;
  size_t values_ = 0;
};

int encode(lua_State* state) {
  // The text of the last call, kept for its memory. All instances share it, though each has its
  // own `keepBuffer`.
  static std::string kept;
  return answer(state, "encode", [&] {
    // A nil that is given is written as null; only a missing argument is an error.
    luaL_checkany(state, 1);
    const Settings& settings = settingsOf(state);
    std::string text = std::exchange(kept, {});  // a finalizer may encode meanwhile
    // Drops the old characters while the string keeps its room.
    text.clear();
    JsonWriter(state, settings, text).write(1);
    lua_pushlstring(state, text.data(), text.size());
    if (settings.keepBuffer) kept = std::move(text);
    return 1;
  });
}

// ---- reading

class JsonTextReader {
 public:
  JsonTextReader(lua_State* state, const Settings& settings, std::string_view text)
      : state_(state), settings_(settings), start_(text.data()), at_(start_), end_(start_ + text.size()) {}

  void read() {
    value(0);
    // Only blanks may follow the value. A zero byte within the text looks like the end to `next`,
    // hence the second comparison.
    if (next() || at_ != end_) fail("the end");
  }

 private:
  [[noreturn]] void fail(const char* expected) const {
    throw JsonError(fmt::format("{} was expected at character {}", expected, at_ - start_ + 1));
  }

  // The next character behind blanks; 0 at the end.
  char next() {
    while (at_ != end_ && (*at_ == ' ' || *at_ == '\t' || *at_ == '\n' || *at_ == '\r')) ++at_;
    // At the end this reads the zero that Lua keeps behind its strings. The reader relies on it
    // here, in `text` and for strtod.
    return *at_;
  }
  bool take(char wanted) {
    if (next() != wanted) return false;
    ++at_;
    return true;
  }
  bool takeWord(std::string_view word) {
    // What follows the word is left to the caller: "truex" fails in `read` at character 5, where
    // the end was expected.
    if (!std::string_view(at_, end_).starts_with(word)) return false;
    at_ += word.size();
    return true;
  }

  // Pushes exactly one value and leaves `at_` behind it, or throws. `list` and `object` rely on
  // this when they store the top of the stack.
  void value(int depth) {
    switch (next()) {
      case '"':
        return text();
      case '[':
        return list(depth + 1);
      case '{':
        return object(depth + 1);
      case 't':
        return takeWord("true") ? lua_pushboolean(state_, true) : fail("a value");
      case 'f':
        return takeWord("false") ? lua_pushboolean(state_, false) : fail("a value");
      case 'n':
        // Not nil, because storing nil would lose the key or leave a gap in the list. The writer
        // turns this pointer back into null.
        if (takeWord("null")) return lua_pushlightuserdata(state_, nullptr);
        // It may still be "nan".
        [[fallthrough]];
      default:
        return number();
    }
  }

  void enter(int depth) {
    ++at_;
    if (depth > std::min(settings_.decodeDepth, deepest) || !lua_checkstack(state_, 8)) {
      // `at_` is already behind the bracket, so its distance from the start is the bracket's place
      // counted from 1.
      throw JsonError(fmt::format("the text is nested too deeply at character {}", at_ - start_));
    }
    lua_newtable(state_);
  }

  void list(int depth) {
    enter(depth);
    // The mark makes the writer give an empty list back as [] and not as {}.
    if (settings_.markArrays) {
      lua_rawgetp(state_, LUA_REGISTRYINDEX, &arrayMetatable);
      lua_setmetatable(state_, -2);
    }
    if (take(']')) return;
    for (lua_Integer i = 1;; ++i) {
      // A value must follow each comma, so "[1,]" fails at the bracket.
      value(depth);
      lua_rawseti(state_, -2, i);
      if (take(']')) return;
      if (!take(',')) fail("',' or ']'");
    }
  }

  void object(int depth) {
    enter(depth);
    if (take('}')) return;
    while (true) {
      if (next() != '"') fail("a key");
      text();
      if (!take(':')) fail("':'");
      value(depth);
      // A key that comes twice keeps its last value. Keys stay texts: a key 1.5 that was written
      // as "1.5" does not become a number again.
      lua_rawset(state_, -3);
      if (take('}')) return;
      if (!take(',')) fail("',' or '}'");
    }
  }

  // Those that are no JSON are read unless the scripts forbid it: "+1", "007", "0xff", "inf" and "nan".
  void number() {
    const bool hasSign = at_ != end_ && (*at_ == '-' || *at_ == '+');
    // Three characters behind the sign are enough to tell all the odd forms apart.
    const std::string start = lowerCase(std::string(std::string_view(at_ + hasSign, end_).substr(0, 3)));
    auto isDigitAt = [&](size_t i) { return i < start.size() && start[i] >= '0' && start[i] <= '9'; };
    const bool isOdd = start == "inf" || start == "nan" || start.starts_with("0x") || *at_ == '+' ||
                       (start.starts_with('0') && isDigitAt(1));
    // Anything that starts no other value ends up here too, such as a stray bracket. A digit must
    // follow the sign, so ".5" and "-" fail even when odd numbers are allowed.
    if (!(isDigitAt(0) || start == "inf" || start == "nan") || (isOdd && !settings_.decodeInvalid)) fail("a value");
    int64_t whole;
    // Takes "-" but not "+": for "+1" `stop` stays at the start, and strtod reads it as a float.
    // "007" becomes the integer 7.
    const auto [stop, error] = std::from_chars(at_, end_, whole);
    // "12" is whole, while "1.5", "1e3" and "0xff" go on to strtod. The end must be ruled out
    // first, as strchr also finds the zero that stands there.
    if (stop != at_ && !(stop != end_ && std::strchr(".eExX", *stop))) {
      if (error == std::errc()) {
        lua_pushinteger(state_, whole);
      } else {  // an id that 64 bits can't hold stays exact as a text
        lua_pushlstring(state_, at_, size_t(stop - at_));
      }
      at_ = stop;
      return;
    }
    char* behind;
    lua_pushnumber(state_, std::strtod(at_, &behind));
    at_ = behind;
  }

  void text() {
    const char* from = ++at_;
    while (at_ != end_ && *at_ != '"' && *at_ != '\\') ++at_;
    std::string_view plain(from, at_);
    // Without an escape the text is pushed straight from the source, with no copy in between.
    if (*at_ == '"') {
      ++at_;
      lua_pushlstring(state_, plain.data(), plain.size());
      return;
    }
    std::string all(plain);
    // The loop also goes on at the end of the source, so that its body can fail there. `escape`
    // stops at its last character because `++at_` follows.
    for (; !(at_ != end_ && *at_ == '"'); ++at_) {
      if (at_ == end_) fail("the end of a text");
      if (*at_ == '\\') {
        escape(all);
      } else {
        all += *at_;
      }
    }
    ++at_;
    lua_pushlstring(state_, all.data(), all.size());
  }

  // Leaves us at the last character of the escape.
  void escape(std::string& all) {
    constexpr std::string_view letters = "\"\\/bfnrt", meant = "\"\\/\b\f\n\r\t";
    ++at_;
    if (at_ != end_ && *at_ == 'u') {
      unsigned code = hexadecimal();
      if (code >= 0xD800 && code < 0xDC00) {
        // From the last digit to the "u" of the next escape, with its backslash just before.
        // Without one, `low` is 0 and is refused below.
        at_ += 2;
        const unsigned low = at_ < end_ && at_[-1] == '\\' && *at_ == 'u' ? hexadecimal() : 0;
        if (low < 0xDC00 || low > 0xDFFF) fail("the other half of a surrogate pair");
        code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
      } else if (code >= 0xDC00 && code < 0xE000) {
        fail("the first half of a surrogate pair");
      }
      append(all, code);
      return;
    }
    const size_t found = at_ == end_ ? letters.npos : letters.find(*at_);
    if (found == letters.npos) fail("a known escape");
    all += meant[found];
  }

  unsigned hexadecimal() {
    unsigned code;
    if (end_ - at_ < 5 || std::from_chars(at_ + 1, at_ + 5, code, 16).ptr != at_ + 5) fail("four hexadecimal digits");
    at_ += 4;
    return code;
  }

  lua_State* state_;
  const Settings& settings_;
  const char *start_, *at_, *end_;
};

int decode(lua_State* state) {
  return answer(state, "decode", [&] {
    size_t size;
    // The text stays at index 1 while the reader runs, which keeps its pointers valid.
    const char* text = luaL_checklstring(state, 1, &size);
    JsonTextReader(state, settingsOf(state), {text, size}).read();
    return 1;
  });
}

// ---- settings: each function changes what it is given, and returns the present values

void exchange(lua_State* state, int index, bool& setting) {
  constexpr const char* words[] = {"off", "on", nullptr};
  if (lua_isboolean(state, index)) {
    setting = lua_toboolean(state, index);
  } else if (!lua_isnoneornil(state, index)) {
    // The index of the word is the setting: "off" is 0, "on" is 1. Other words raise an error.
    setting = luaL_checkoption(state, index, nullptr, words);
  }
  lua_pushboolean(state, setting);
}

void exchange(lua_State* state, int index, int& setting, int least, int most) {
  if (!lua_isnoneornil(state, index)) {
    const lua_Integer wanted = luaL_checkinteger(state, index);
    // Compared as lua_Integer, before the cast to int could cut it. luaL_argerror does not return.
    if (wanted < least || wanted > most) {
      luaL_argerror(state, index, lua_pushfstring(state, "expected integer between %d and %d", least, most));
    }
    setting = int(wanted);
  }
  lua_pushinteger(state, setting);
}

void takeOne(lua_State* state) {
  luaL_argcheck(state, lua_gettop(state) <= 1, 2, "found too many arguments");
  lua_settop(state, 1);
}

template <bool Settings::*setting>
int flag(lua_State* state) {
  takeOne(state);
  exchange(state, 1, settingsOf(state).*setting);
  return 1;
}

template <int Settings::*setting, int most = INT_MAX>
int number(lua_State* state) {
  takeOne(state);
  exchange(state, 1, settingsOf(state).*setting, 1, most);
  return 1;
}

int encodeSparseArray(lua_State* state) {
  Settings& settings = settingsOf(state);
  // Fills up with nil. With one argument, the first result would otherwise land at index 2 and be
  // read as the ratio.
  lua_settop(state, 3);
  exchange(state, 1, settings.sparseAsObject);
  exchange(state, 2, settings.sparseRatio, 0, INT_MAX);
  exchange(state, 3, settings.sparseSafe, 0, INT_MAX);
  return 3;
}

int encodeInvalidNumbers(lua_State* state) {
  using enum Settings::Invalid;
  auto& setting = settingsOf(state).encodeInvalid;
  constexpr const char* words[] = {"off", "on", "null", nullptr};
  if (lua_isboolean(state, 1)) {
    setting = lua_toboolean(state, 1) ? written : refused;
  } else if (!lua_isnoneornil(state, 1)) {
    setting = Settings::Invalid(luaL_checkoption(state, 1, nullptr, words));
  }
  // The answer is in a form that the function takes, so a script can hand it back later to restore
  // the setting.
  if (setting == null) {
    lua_pushliteral(state, "null");
  } else {
    lua_pushboolean(state, setting == written);
  }
  return 1;
}

// ---- the module

int callSafely(lua_State* state) {
  // The wrapped function goes below its arguments, where lua_pcall expects it.
  lua_pushvalue(state, lua_upvalueindex(1));
  lua_insert(state, 1);
  if (lua_pcall(state, lua_gettop(state) - 1, 1, 0) == LUA_OK) return 1;
  lua_pushnil(state);
  // Puts nil below the error message, which makes them the two results.
  lua_insert(state, -2);
  return 2;
}

// Made once for each Lua state and then found by its key, so an instance knows the tables that
// another one has marked.
void pushMetatable(lua_State* state, const char* key) {
  if (lua_rawgetp(state, LUA_REGISTRYINDEX, key) == LUA_TTABLE) return;
  lua_pop(state, 1);
  lua_newtable(state);
  lua_pushvalue(state, -1);
  lua_rawsetp(state, LUA_REGISTRYINDEX, key);
}

constexpr luaL_Reg functions[] = {{"encode", encode},
                                  {"decode", decode},
                                  {"encode_sparse_array", encodeSparseArray},
                                  {"encode_max_depth", number<&Settings::encodeDepth>},
                                  {"decode_max_depth", number<&Settings::decodeDepth>},
                                  {"encode_number_precision", number<&Settings::precision, 16>},
                                  {"encode_keep_buffer", flag<&Settings::keepBuffer>},
                                  {"encode_invalid_numbers", encodeInvalidNumbers},
                                  {"decode_invalid_numbers", flag<&Settings::decodeInvalid>},
                                  {"encode_empty_table_as_object", flag<&Settings::emptyAsObject>},
                                  {"encode_escape_forward_slash", flag<&Settings::escapeSlash>},
                                  {"encode_skip_unsupported_value_types", flag<&Settings::skipUnsupported>},
                                  {"decode_array_with_array_mt", flag<&Settings::markArrays>},
                                  {nullptr, nullptr}};

}  // namespace

int openJson(lua_State* state) {
  luaL_newlibtable(state, functions);
  // Settings has no destructor to run, so the userdata needs no finalizer. It lives as long as a
  // function that holds it.
  new (lua_newuserdatauv(state, sizeof(Settings), 0)) Settings;
  // Takes the userdata off the stack and gives it to every function as its one upvalue.
  luaL_setfuncs(state, functions, 1);
  lua_pushcfunction(state, openJson);
  lua_setfield(state, -2, "new");
  lua_pushlightuserdata(state, nullptr);
  lua_setfield(state, -2, "null");
  lua_pushlightuserdata(state, const_cast<char*>(&emptyArray));
  lua_setfield(state, -2, "empty_array");
  pushMetatable(state, &arrayMetatable);
  lua_setfield(state, -2, "array_mt");
  pushMetatable(state, &emptyArrayMetatable);
  lua_setfield(state, -2, "empty_array_mt");
  lua_pushliteral(state, "cjson");
  lua_setfield(state, -2, "_NAME");
  lua_pushliteral(state, "2.1.0");
  lua_setfield(state, -2, "_VERSION");
  return 1;
}

int openSafeJson(lua_State* state) {
  openJson(state);
  for (const char* name : {"encode", "decode"}) {
    lua_getfield(state, -1, name);
    // The wrapped function keeps its own upvalue, and with it the settings. The other functions
    // stay as they are and still raise errors.
    lua_pushcclosure(state, callSafely, 1);
    lua_setfield(state, -2, name);
  }
  // Replaces the `new` of openJson, whose instances would not be wrapped.
  lua_pushcfunction(state, openSafeJson);
  lua_setfield(state, -2, "new");
  return 1;
}

}  // namespace engine
