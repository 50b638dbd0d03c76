#pragma once
#include <concepts>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <variant>
#include <vector>

#include "engine/objects/class_name.h"
#include "engine/objects/object.h"
#include "engine/values/enum_names.h"

namespace engine {

class Function;
class ScriptTable;
class Table;
template <class T>
struct Conversion;  // between a C++ type and values, see below

// Anything that passes between client code, scripts, notifications, configuration tables and stored templates. Copies
// share their lists, tables and objects; what has ended meanwhile reads as none.
//
//   Value body = 42;
//   body.kind() == Value::Kind::int32    who must may tell kinds apart …
//   body.as<std::string>()               … others take what they need; throws when it can't be converted
//   body.to<float>()                     the same as an optional
//   body.get<Table>()                    what it holds: a pointer, none when it holds something else
class Value {
  template <class T, class... Ts>
  static constexpr bool isOneOf = (std::same_as<T, Ts> || ...);
  template <class T>
  static constexpr bool isPlain = isOneOf<T, bool, int32_t, int64_t, double, std::string, glm::vec3>;
  template <class T>
  using Pointer = std::conditional_t<isPlain<T>, const T*, T*>;

 public:
  using List = std::vector<Value>;
  enum class Kind {
    none,
    flag,
    int32,
    int64,
    number,
    text,
    point,
    list,
    table,
    object,
    scriptTable,
    function,  // of the scripts, or a callback for them
    shared,    // an instance of any other class, like a message
  };

  Value() = default;
  // Not inline: every described method uses them.
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;
  ~Value();

  Value(std::nullptr_t) {}
  template <std::same_as<bool> T>  // a pointer is no flag
  Value(T flag) : content_(flag) {}
  template <std::integral T>
  requires(!std::same_as<T, bool>) Value(T number) : content_(Whole<T>(number)) {}
  template <class T>
  requires std::is_enum_v<T> Value(T constant) : content_(int32_t(constant)) {}
  Value(double number) : content_(number) {}
  Value(const char* text) : content_(std::string(text)) {}
  Value(std::string_view text) : content_(std::string(text)) {}
  Value(std::string text) : content_(std::move(text)) {}
  Value(const glm::vec3& point) : content_(point) {}
  Value(const glm::vec2& point) : content_(glm::vec3(point, 0)) {}
  Value(List list) : Value(std::make_shared<List>(std::move(list))) {}
  template <class T>
  Value(const std::vector<T>& list) : Value(List(list.begin(), list.end())) {}
  Value(Table table);
  template <class T>
  Value(const std::map<std::string, T>& table);
  template <std::derived_from<Object> T>
  Value(T* object) : content_(Ref<Object>(object)) {}
  template <std::derived_from<Object> T>
  Value(const Ref<T>& object) : content_(Ref<Object>(object)) {}
  template <class T>
  Value(std::shared_ptr<T> instance) {
    if (!instance) return;
    content_.template emplace<Shared>(std::shared_ptr<Held<T>>(std::move(instance)), &typeid(Held<T>), heldKind<T>);
  }
  template <class T>
  requires requires(const T& other) { Conversion<T>::to(other); }
  Value(const T& other) : Value(Conversion<T>::to(other)) {}

  Kind kind() const { return content_.index() <= size_t(Kind::point) ? Kind(content_.index()) : kindIfLiving(); }
  bool isNone() const { return kind() == Kind::none; }

  template <class T>
  std::optional<T> to() const;
  template <class T>
  T as() const&;
  template <class T>
  T as() &&;

  // T is bool, int32_t, int64_t, double, std::string, glm::vec3, List, Table, ScriptTable, Function, or the class of an
  // object or instance. A list or table may be changed in place: all who share it see that.
  template <class T>
  Pointer<T> get() const;
  template <class T>
  std::shared_ptr<T> share() const;  // the same for what is shared

  // Of an object or instance: no other has the same for as long as somebody holds this value.
  const void* identity() const;

  // An entry of a list (from 0) or a table, also of the scripts; none when missing.
  Value operator[](size_t index) const;
  Value operator[](std::string_view key) const;

  // Numbers are equal by value, lists and tables by their content.
  friend bool operator==(const Value& a, const Value& b);

  // ---- the conversions that all others go through

  std::optional<bool> toFlag() const;         // also "True" and "False"
  std::optional<int64_t> toInteger() const;   // a fraction is cut toward zero
  std::optional<double> toNumber() const;     // numbers may also be given as text
  std::optional<std::string> toText() const;  // 2.50 is "2.5", 3.0 is "3", none is ""
  std::optional<glm::vec3> toPoint() const;   // also a list of two or three numbers, or a table with x, y and z
  std::optional<List> toList() const;         // also a table of the scripts; none is empty
  std::optional<Table> toTable() const;       // likewise
  std::string inWords() const;                // for messages to people

 private:
  template <class T>
  using Whole = std::conditional_t<(sizeof(T) < 4 || (sizeof(T) == 4 && std::is_signed_v<T>)), int32_t, int64_t>;

  // Lists, tables, functions and what else is shared. An object of ours may also live elsewhere: then we hold a Ref.
  struct Shared {
    Shared(std::shared_ptr<void> instance, const std::type_info* type, Kind kind)
        : instance(std::move(instance)), type(type), kind(kind) {}
    std::shared_ptr<void> instance;
    const std::type_info* type;
    Kind kind;
  };
  template <class T>
  static constexpr Kind heldKind = std::same_as<T, List>            ? Kind::list
                                   : std::same_as<T, Table>         ? Kind::table
                                   : std::same_as<T, ScriptTable>   ? Kind::scriptTable
                                   : std::derived_from<T, Function> ? Kind::function
                                   : std::derived_from<T, Object>   ? Kind::object
                                                                    : Kind::shared;
  template <class T>  // the class as which an instance is held
  using Held = std::conditional_t<heldKind<T> == Kind::function, Function,
                                  std::conditional_t<heldKind<T> == Kind::object, Object, T>>;

  Kind kindIfLiving() const;
  Object* object() const;
  [[noreturn]] void refuse(const std::string& wanted) const;

  // The first ones in the order of `Kind`.
  std::variant<std::monostate, bool, int32_t, int64_t, double, std::string, glm::vec3, Ref<Object>, Shared> content_;
};

// Values by text key, in the order in which the keys came; found by hash.
class Table {
 public:
  struct Entry {
    std::string key;
    Value value;
    bool operator==(const Entry&) const = default;
  };

  Table() = default;
  Table(std::initializer_list<Entry> entries);

  const Value* find(std::string_view key) const;  // none when missing
  Value* find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).find(key)); }
  Value& operator[](std::string_view key);  // added when missing
  bool erase(std::string_view key);

  size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  bool operator==(const Table& other) const { return entries_ == other.entries_; }

 private:
  size_t slotOf(std::string_view key) const;
  void fillSlots();

  std::vector<Entry> entries_;
  // Where the entries stand, plus 1, by hash of their keys; 0 is a free slot. A few entries need none.
  std::vector<uint32_t> slots_;
};

// ---- C++ types: specialise for your own -----------------------------------------------------------------------------

// `from` gives an optional, empty for a value that can't be converted; `to` makes a value; `name` is for messages.

template <>
struct Conversion<Value> {
  static std::optional<Value> from(const Value& value) { return value; }
};
template <>
struct Conversion<bool> {
  static constexpr auto name = "flag";
  static std::optional<bool> from(const Value& value) { return value.toFlag(); }
};
template <std::integral T>
struct Conversion<T> {
  static constexpr auto name = sizeof(T) == 8 ? "integer" : sizeof(T) == 4 ? "32-bit integer" : "small integer";
  static std::optional<T> from(const Value& value) {
    auto number = value.toInteger();
    if (!number || !std::in_range<T>(*number)) return {};
    return T(*number);
  }
};
template <class T>
requires std::is_enum_v<T>
struct Conversion<T> {
  static std::optional<T> from(const Value& value) {
    if constexpr (!std::is_convertible_v<T, int>) {
      auto* text = value.get<std::string>();
      if (auto named = text ? enumNamed<T>(*text) : std::nullopt) return named;
    }
    if (auto number = value.to<std::underlying_type_t<T>>()) return T(*number);
    return {};
  }
};
template <std::floating_point T>
struct Conversion<T> {
  static constexpr auto name = "number";
  static std::optional<T> from(const Value& value) { return value.toNumber(); }
};
template <>
struct Conversion<std::string> {
  static constexpr auto name = "text";
  static std::optional<std::string> from(const Value& value) { return value.toText(); }
};
template <>
struct Conversion<glm::vec3> {
  static constexpr auto name = "point";
  static std::optional<glm::vec3> from(const Value& value) { return value.toPoint(); }
};
template <>
struct Conversion<glm::vec2> {
  static constexpr auto name = "point";
  static std::optional<glm::vec2> from(const Value& value) {
    if (auto point = value.toPoint()) return glm::vec2(*point);
    return {};
  }
};
template <>
struct Conversion<Table> {
  static constexpr auto name = "table";
  static std::optional<Table> from(const Value& value) { return value.toTable(); }
};
template <class T>
struct Conversion<std::vector<T>> {
  static constexpr auto name = "list";
  static std::optional<std::vector<T>> from(const Value& value) {
    auto list = value.toList();
    if (!list) return {};
    std::vector<T> result;
    for (auto& each : *list) {
      auto converted = each.template to<T>();
      if (!converted) return {};
      result.push_back(std::move(*converted));
    }
    return result;
  }
};
template <class T>
struct Conversion<std::map<std::string, T>> {
  static constexpr auto name = "table";
  static std::optional<std::map<std::string, T>> from(const Value& value) {
    auto table = value.toTable();
    if (!table) return {};
    std::map<std::string, T> result;
    for (auto& [key, each] : *table) {
      auto converted = each.template to<T>();
      if (!converted) return {};
      result.emplace(key, std::move(*converted));
    }
    return result;
  }
};
// None converts to an empty pointer; an object or instance of another class does not.
template <std::derived_from<Object> T>
struct Conversion<T*> {
  static std::optional<T*> from(const Value& value) {
    T* object = value.get<T>();
    return object || value.isNone() ? std::optional(object) : std::nullopt;
  }
};
template <std::derived_from<Object> T>
struct Conversion<Ref<T>> {
  static std::optional<Ref<T>> from(const Value& value) { return value.to<T*>(); }
};
template <class T>
struct Conversion<std::shared_ptr<T>> {
  static std::optional<std::shared_ptr<T>> from(const Value& value) {
    auto instance = value.share<T>();
    return instance || value.isNone() ? std::optional(instance) : std::nullopt;
  }
};

template <class T>
struct Conversion<std::optional<T>> {
  static std::optional<std::optional<T>> from(const Value& value) {
    if (value.isNone()) return std::optional<T>();
    if (auto converted = value.to<T>()) return converted;
    return {};
  }
  static Value to(const std::optional<T>& content) { return content ? Value(*content) : Value(); }
};

template <class T>
std::string nameInWords() {
  if constexpr (requires { Conversion<T>::name; }) {
    return Conversion<T>::name;
  } else if constexpr (requires(const T& pointer) { *pointer; }) {
    return className(typeid(std::remove_reference_t<decltype(*std::declval<const T&>())>));
  } else {
    return className(typeid(T));
  }
}

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
Value::Value(const std::map<std::string, T>& table) {
  Table copy;
  for (auto& [key, value] : table) copy[key] = value;
  *this = std::move(copy);
}

template <class T>
Value::Pointer<T> Value::get() const {
  if constexpr (isPlain<T>) {
    return std::get_if<T>(&content_);
  } else if constexpr (heldKind<T> == Kind::object) {
    return dynamic_cast<T*>(object());
  } else {
    auto* shared = std::get_if<Shared>(&content_);
    bool isThis = shared && (shared->kind == Kind::shared ? *shared->type == typeid(T) : shared->kind == heldKind<T>);
    return isThis ? static_cast<T*>(shared->instance.get()) : nullptr;
  }
}

template <class T>
std::shared_ptr<T> Value::share() const {
  T* instance = get<T>();
  auto* shared = std::get_if<Shared>(&content_);
  return instance && shared ? std::shared_ptr<T>(shared->instance, instance) : nullptr;
}

template <class T>
std::optional<T> Value::to() const {
  return Conversion<T>::from(*this);
}

template <class T>
T Value::as() const& {
  if (auto converted = to<T>()) return std::move(*converted);
  refuse(nameInWords<T>());
}

template <class T>
T Value::as() && {
  if constexpr (std::same_as<T, std::string>) {
    if (auto* text = std::get_if<std::string>(&content_)) return std::move(*text);
  }
  return std::as_const(*this).template as<T>();
}

}  // namespace engine
