/*
 * Converts, compares and describes values whose kind is known only at run time. A conversion gives
 * nothing when the content doesn't fit, and refuse() words such a failure as an exception. Tables
 * and kept objects lie in a shared Instance, other objects behind a Ref. What has ended may still
 * lie in its Value, but kindIfLiving() then calls it none.
 */
#include "engine/values/value.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <stdexcept>

#include "engine/objects/class_name.h"
#include "engine/objects/free_in_turn.h"
#include "engine/texts/number_text.h"
#include "engine/values/function.h"

namespace engine {
namespace {

// inWords() looks a kind up by its number, so the order has to be that of Value::Kind.
constexpr const char* kindNames[] = {"none", "flag",  "integer", "integer", "number",   "text",    "point",
                                     "list", "table", "object",  "table",   "function", "instance"};

std::optional<int64_t> truncated(double number) {
  // Written as a negation so that NaN is turned away too. 2^63 is one more than an int64_t holds,
  // and casting it would be undefined. The cast cuts towards zero: -2.9 gives -2.
  if (!(number > -0x1p63 && number < 0x1p63)) return {};
  return int64_t(number);
}

}  // namespace

Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
// The last holder hands the instance to freeInTurn() instead of letting it go right here. A Value
// that was moved from has an empty pointer with a use count of 0, so it hands over nothing.
Value::~Value() {
  auto* shared = std::get_if<Instance>(&content_);
  if (shared && shared->instance.use_count() == 1) freeInTurn(std::move(shared->instance));
}

Value::Value(Table table) : Value(std::make_shared<Table>(std::move(table))) {}

// If keep() gives something, this Value shares in keeping the object; otherwise it merely refers
// to it. The instance is noted as an Object whatever its class, and object() casts it back to just
// that.
void Value::hold(Object* object) {
  if (auto kept = object ? object->keep() : nullptr) {
    content_.emplace<Instance>(std::move(kept), &typeid(Object), Kind::object);
  } else {
    content_ = Ref<Object>(object);
  }
}

Value::Kind Value::kindIfLiving() const {
  auto* shared = std::get_if<Instance>(&content_);
  if (!shared) return object() ? Kind::object : Kind::none;
  auto ended = [](const Object* object) { return object->ended(); };
  // Holding an instance keeps its memory, not its life: objects, functions and script tables can
  // end while Values still hold them.
  if ((shared->kind == Kind::object && !object()) || (shared->kind == Kind::function && ended(get<Function>())) ||
      (shared->kind == Kind::scriptTable && ended(get<ScriptTable>()))) {
    return Kind::none;
  }
  return shared->kind;
}

Object* Value::object() const {
  if (auto* object = std::get_if<Ref<Object>>(&content_)) return object->get();
  auto* shared = std::get_if<Instance>(&content_);
  if (!shared || shared->kind != Kind::object) return nullptr;
  auto* object = static_cast<Object*>(shared->instance.get());
  return object->ended() ? nullptr : object;
}

const void* Value::identity() const {
  if (auto* object = std::get_if<Ref<Object>>(&content_)) return object->identity();
  if (auto* object = get<Object>()) return Ref(object).identity();  // the same, whoever holds it
  auto* shared = std::get_if<Instance>(&content_);
  return shared ? shared->instance.get() : nullptr;
}

// Only these four spellings and real flags count; the number 1 and the text "TRUE" give nothing.
std::optional<bool> Value::toFlag() const {
  if (auto* flag = get<bool>()) return *flag;
  if (auto* text = get<std::string>()) {
    if (*text == "True" || *text == "true") return true;
    if (*text == "False" || *text == "false") return false;
  }
  return {};
}

std::optional<int64_t> Value::toInteger() const {
  if (auto* number = get<int32_t>()) return *number;
  if (auto* number = get<int64_t>()) return *number;
  if (auto* number = get<double>()) return truncated(*number);
  if (auto* text = get<std::string>()) {
    // Whole numbers are tried first because a double would round long ones: "9007199254740993"
    // would end in 2. A text such as "2.9" takes the second way and gives 2.
    if (auto whole = numberIn<int64_t>(*text)) return whole;
    if (auto number = numberIn<double>(*text)) return truncated(*number);
  }
  return {};
}

// Texts reach up to 2^64 - 1. A negative integer is taken as the bits of an unsigned one, so -1
// gives 2^64 - 1, while the text "-1" and the real number -1.0 give nothing.
std::optional<uint64_t> Value::toUnsigned() const {
  auto* text = get<std::string>();
  if (auto whole = text ? numberIn<uint64_t>(*text) : std::nullopt) return whole;
  auto number = toInteger();
  if (!number || (*number < 0 && (text || get<double>()))) return {};
  return uint64_t(*number);
}

std::optional<double> Value::toNumber() const {
  if (auto* number = get<double>()) return *number;
  if (auto* number = get<int32_t>()) return *number;
  // Beyond 2^53 this may round, which is why integers are compared without it.
  if (auto* number = get<int64_t>()) return double(*number);
  if (auto* text = get<std::string>()) return numberIn<double>(*text);
  return {};
}

std::optional<std::string> Value::toText() const {
  switch (kind()) {
    case Kind::none:
      // None is an empty text, not a failure; the kinds without a text give nothing.
      return "";
    case Kind::flag:
      return *get<bool>() ? "True" : "False";
    case Kind::int32:
      return fmt::to_string(*get<int32_t>());
    case Kind::int64:
      return fmt::to_string(*get<int64_t>());
    case Kind::number:
      return numberText(*get<double>());
    case Kind::text:
      return *get<std::string>();
    default:
      return {};
  }
}

std::optional<glm::vec3> Value::toPoint() const {
  if (auto* point = get<glm::vec3>()) return *point;
  auto part = [&](size_t index, const char* key) {  // the scripts' tables may be either
    // Names go before places, one part at a time, so a list, for which the name finds nothing,
    // falls back to its index.
    Value named = (*this)[key];
    return named.isNone() ? (*this)[index] : named;
  };
  auto x = part(0, "x"), y = part(1, "y"), z = part(2, "z");
  // A missing z is 0, so {x = 1, y = 2} gives (1, 2, 0). A z that is there but isn't a number
  // makes the whole conversion fail.
  auto numberX = x.toNumber(), numberY = y.toNumber(), numberZ = z.isNone() ? 0 : z.toNumber();
  if (!numberX || !numberY || !numberZ) return {};
  return glm::vec3(*numberX, *numberY, *numberZ);
}

std::optional<Value::List> Value::toList() const {
  if (auto* list = get<List>()) return *list;
  if (auto* table = get<ScriptTable>()) return table->toList();
  // None passes for an empty list, so callers can't tell the two apart by the result. A plain
  // Table gives nothing, even if its keys are numbers.
  if (isNone()) return List();
  return {};
}

std::optional<Table> Value::toTable() const {
  if (auto* table = get<Table>()) return *table;
  if (auto* table = get<ScriptTable>()) return table->toTable();
  if (isNone()) return Table();
  return {};
}

Value Value::operator[](size_t index) const {
  // Callers count from 0 and script tables from 1.
  if (auto* table = get<ScriptTable>()) return table->get(index + 1);
  auto* list = get<List>();
  return list && index < list->size() ? (*list)[index] : Value();
}

Value Value::operator[](std::string_view key) const {
  if (auto* table = get<ScriptTable>()) return table->get(key);
  auto* table = get<Table>();
  auto* found = table ? table->find(key) : nullptr;
  return found ? *found : Value();
}

bool operator==(const Value& a, const Value& b) {
  using Kind = Value::Kind;
  auto isWhole = [](Kind kind) { return kind == Kind::int32 || kind == Kind::int64; };
  Kind kind = a.kind(), other = b.kind();
  if (isWhole(kind) && isWhole(other)) return a.toInteger() == b.toInteger();
  if ((isWhole(kind) || kind == Kind::number) && (isWhole(other) || other == Kind::number)) {
    // One side is a real number here, so 5 equals 5.0. A text never equals a number, as the kinds
    // differ.
    return a.toNumber() == b.toNumber();
  }
  if (kind != other) return false;
  switch (kind) {
    case Kind::none:
      return true;
    case Kind::flag:
      return *a.get<bool>() == *b.get<bool>();
    case Kind::text:
      return *a.get<std::string>() == *b.get<std::string>();
    case Kind::point:
      return *a.get<glm::vec3>() == *b.get<glm::vec3>();
    case Kind::list:
      return *a.get<Value::List>() == *b.get<Value::List>();
    case Kind::table:
      return *a.get<Table>() == *b.get<Table>();
    default:
      // Objects, functions and script tables are equal only if they are the same one; their
      // contents aren't compared.
      return a.identity() == b.identity();
  }
}

std::string Value::inWords() const {
  Kind its = kind();
  if (its == Kind::text) return fmt::format("\"{}\"", *get<std::string>());
  if (its == Kind::object) return className(*object());
  if (its == Kind::none) return "none";
  // Text has been quoted above, so that "5" and 5 look different in a message, and none was named
  // because its text is empty. What has no text is told by its kind, as in "a list".
  return toText().value_or(std::string("a ") + kindNames[int(its)]);
}

void Value::refuse(const std::string& wanted) const {
  throw std::invalid_argument(fmt::format("{} is no {}", inWords(), wanted));
}

}  // namespace engine
