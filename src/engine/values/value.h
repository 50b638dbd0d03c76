#pragma once
#include <concepts>
#include <cstdint>
#include <deque>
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
#include "engine/objects/shared.h"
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
//   body.kind() == Value::Kind::int32    for code that has to tell kinds apart
//   body.as<std::string>()               the value as a text; throws when it can't be converted
//   body.to<float>()                     the same as an optional
//   body.get<Table>()                    what it holds: a pointer, null when it holds something else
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
    scriptTable,  // of the scripts, or a live one of ours (live_table.h)
    function,     // of the scripts, or a callback for them
    shared,       // an instance of any other class, like a message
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
  Value(T* object) {
    hold(object);
  }
  template <std::derived_from<Object> T>
  Value(const Ref<T>& object) : Value(object.get()) {}
  template <class T>
  Value(std::shared_ptr<T> instance) {
    static_assert(!std::derived_from<T, Object> || std::derived_from<T, Shared>, "it has one owner: hold a Ref");
    if (!instance) return;
    content_.template emplace<Instance>(std::shared_ptr<Held<T>>(std::move(instance)), &typeid(Held<T>), heldKind<T>);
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
  std::shared_ptr<T> share() const;  // the same as a shared_ptr, for what has one

  // Identifies an object or instance: no other one has the same identity for as long as somebody holds this value.
  const void* identity() const;

  // An entry of a list (from 0) or a table, also of the scripts; none when missing.
  Value operator[](size_t index) const;
  Value operator[](std::string_view key) const;

  // Numbers are equal by value, lists and tables by their content.
  friend bool operator==(const Value& a, const Value& b);

  // ---- the conversions that all others go through

  std::optional<bool> toFlag() const;          // also "True" and "False"
  std::optional<int64_t> toInteger() const;    // a fraction is cut toward zero
  std::optional<uint64_t> toUnsigned() const;  // the upper half travels as the negative integers with the same bits
  std::optional<double> toNumber() const;      // numbers may also be given as text
  std::optional<std::string> toText() const;   // 2.50 is "2.5", 3.0 is "3", none is ""
  std::optional<glm::vec3> toPoint() const;    // also a list of two or three numbers, or a table with x, y and z
  std::optional<List> toList() const;          // also a table of the scripts; none is empty
  std::optional<Table> toTable() const;        // likewise
  std::string inWords() const;                 // for messages to people

 private:
  template <class T>
  using Whole = std::conditional_t<(sizeof(T) < 4 || (sizeof(T) == 4 && std::is_signed_v<T>)), int32_t, int64_t>;

  // Lists, tables, functions and what else is shared. An object with an owner of its own is held by a Ref instead.
  struct Instance {
    Instance(std::shared_ptr<void> instance, const std::type_info* type, Kind kind)
        : instance(std::move(instance)), type(type), kind(kind) {}
    std::shared_ptr<void> instance;
    const std::type_info* type;
    Kind kind;
  };
  template <class T>
  static constexpr Kind heldKind = std::same_as<T, List>               ? Kind::list
                                   : std::same_as<T, Table>            ? Kind::table
                                   : std::derived_from<T, ScriptTable> ? Kind::scriptTable
                                   : std::derived_from<T, Function>    ? Kind::function
                                   : std::derived_from<T, Object>      ? Kind::object
                                                                       : Kind::shared;
  template <class T>  // the class as which an instance is held
  using Held = std::conditional_t<heldKind<T> == Kind::function, Function,
                                  std::conditional_t<heldKind<T> == Kind::scriptTable, ScriptTable,
                                                     std::conditional_t<heldKind<T> == Kind::object, Object, T>>>;

  void hold(Object* object);  // keeps one that is `Shared` alive
  Kind kindIfLiving() const;
  Object* object() const;
  [[noreturn]] void refuse(const std::string& wanted) const;

  // The first alternatives have the order of `Kind`.
  std::variant<std::monostate, bool, int32_t, int64_t, double, std::string, glm::vec3, Ref<Object>, Instance> content_;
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

  const Value* find(std::string_view key) const;  // null when missing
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

// A table that scripts index in place, as client code holds it: one of their own, which ends with them and is empty
// from then on, or a live one of ours.
class ScriptTable : public Shared {
 public:
  virtual Value get(const Value& key) const = 0;  // none when missing; lists begin at 1
  virtual void set(const Value& key, const Value& value) = 0;

  virtual Value::List toList() const = 0;
  virtual Table toTable() const = 0;  // keys that are numbers become texts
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
    if constexpr (std::is_unsigned_v<T> && sizeof(T) == 8) return value.toUnsigned();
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
    auto number = value.to<std::underlying_type_t<T>>();
    if (!number || enumName(T(*number)).empty()) return {};
    return T(*number);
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

template <class C>
concept ListLike =
    std::same_as<C, std::vector<typename C::value_type>> || std::same_as<C, std::deque<typename C::value_type>>;
template <class C>
concept MapLike = requires {
  typename C::mapped_type;
};

template <ListLike C>
struct Conversion<C> {
  static constexpr auto name = "list";
  static std::optional<C> from(const Value& value) {
    auto list = value.toList();
    if (!list) return {};
    C result;
    for (auto& each : *list) {
      auto converted = each.template to<typename C::value_type>();
      if (!converted) return {};
      result.push_back(std::move(*converted));
    }
    return result;
  }
};
template <MapLike C>
struct Conversion<C> {
  static constexpr auto name = "table";
  static std::optional<C> from(const Value& value) {
    auto table = value.toTable();
    if (!table) return {};
    C result;
    for (auto& [text, each] : *table) {
      auto key = Value(text).to<typename C::key_type>();
      auto converted = each.template to<typename C::mapped_type>();
      if (!key || !converted) return {};
      result.emplace(std::move(*key), std::move(*converted));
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
  static_assert(!std::derived_from<T, Record>, "a record is held by shared_ptr");
  static std::optional<Ref<T>> from(const Value& value) { return value.to<T*>(); }
};
template <class T>
struct Conversion<std::shared_ptr<T>> {
  static_assert(!std::derived_from<T, Object> || std::derived_from<T, Shared>, "it has one owner: hold a Ref");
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
    auto* shared = std::get_if<Instance>(&content_);
    bool isThis = shared && (shared->kind == Kind::shared ? *shared->type == typeid(T) : shared->kind == heldKind<T>);
    auto* held = isThis ? static_cast<Held<T>*>(shared->instance.get()) : nullptr;
    if constexpr (std::same_as<Held<T>, T>) {
      return held;
    } else {
      return dynamic_cast<T*>(held);
    }
  }
}

template <class T>
std::shared_ptr<T> Value::share() const {
  T* instance = get<T>();
  auto* shared = std::get_if<Instance>(&content_);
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
