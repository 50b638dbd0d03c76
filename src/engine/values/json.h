#pragma once
#include <concepts>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// What is wrong with a text that should be JSON, with its line.
class JsonError : public std::runtime_error {
  using runtime_error::runtime_error;
};

// A value of a JSON tree. Lists and maps are shared: copying one is cheap, a part outlives the tree that it came from,
// and who changes one changes it for all who hold it. A map keeps the order of its keys and finds them by hash. A tree
// belongs to one thread at a time.
//
//   Json table = Json::parse(R"({"10001": {"name": "Sword", "price": 2.50}})");
//   table["10001"]["name"].text()      "Sword"
//   table["10001"]["price"].toText()   "2.5"
//   table["10002"]["name"].isNull()    true
//   for (const auto& [id, row] : table.entries()) …
class Json {
 public:
  // Whole numbers that 64 bits cannot hold are texts of their digits.
  enum class Kind : uint8_t { null, flag, integer, real, text, list, map };
  static constexpr int deepest = 500;              // lists and maps within each other, in a text
  static constexpr size_t mostValues = 3'000'000;  // in a text, with the keys: a table of 30 MB
  static constexpr size_t longest = 64 << 20;      // of a text that is written, in bytes
  struct Entry;

  Json() = default;
  Json(std::nullptr_t) {}
  Json(std::integral auto value) {
    bits_.kind = std::same_as<decltype(value), bool> ? Kind::flag : Kind::integer;
    bits_.set(int64_t(value));
  }
  Json(double real) {
    bits_.kind = Kind::real;
    bits_.set(real);
  }
  Json(std::string_view text);
  Json(const std::string& text) : Json(std::string_view(text)) {}
  Json(const char* text) : Json(std::string_view(text)) {}
  static Json list(std::initializer_list<Json> items = {});
  static Json map(std::initializer_list<Entry> entries = {});

  Json(const Json& other) : bits_(other.bits_) {
    if (isShared()) ++shared()->holders;
  }
  Json(Json&& other) noexcept : bits_(std::exchange(other.bits_, {})) {}
  Json& operator=(Json other) noexcept {
    std::swap(bits_, other.bits_);
    return *this;
  }
  ~Json() {
    if (isShared() && --shared()->holders == 0) free();
  }

  static Json parse(std::string_view text);  // throws JsonError
  std::string toJson() const;

  Kind kind() const { return bits_.kind; }
  bool isNull() const { return kind() == Kind::null; }
  bool isList() const { return kind() == Kind::list; }
  bool isMap() const { return kind() == Kind::map; }

  // The value as such, or false, 0 and "" when it is of another kind.
  bool flag() const { return kind() == Kind::flag && bits_.get<int64_t>(); }
  int64_t integer() const { return kind() == Kind::integer ? bits_.get<int64_t>() : 0; }
  double real() const { return kind() == Kind::real ? bits_.get<double>() : 0; }
  std::string_view text() const;

  // The value as whoever reads it wants it: "5", 5 and 5.0 are the same number and the same text. Flags are the texts
  // "True" and "False", lists and maps their JSON.
  std::optional<int64_t> toInteger() const;
  std::optional<double> toReal() const;
  std::string toText() const;

  // Null where there is nothing. The reference holds until its list or map changes.
  const Json& operator[](std::string_view key) const;
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Json& operator[](std::integral auto index) const {
    return index >= 0 && size_t(index) < items().size() ? items()[size_t(index)] : null;
  }
  std::span<const Json> items() const;     // of a list
  std::span<const Entry> entries() const;  // of a map, in the order of its keys

  void add(Json item);                         // to a list
  void set(std::string_view key, Json value);  // in a map
  void erase(std::string_view key);            // from a map
  void replace(size_t index, Json item);       // in a list that is long enough
  void removeLast();                           // of a list that is not empty
  // Makes room for one more part of a list or map. Gives where the parts have lain if they had to move.
  std::shared_ptr<void> makeRoom();

  // The same for all values that share this list or map.
  const void* identity() const { return isList() || isMap() ? shared() : nullptr; }

 private:
  friend class JsonReader;
  struct Shared {
    uint32_t holders = 1;
  };
  struct LongText;
  struct List;
  struct Map;

  // A short text lies in `bytes`; a number, or where to find what is shared, in the last eight of them.
  struct alignas(8) Bits {
    template <class T>
    T get() const {
      T value;
      std::memcpy(&value, bytes + sizeof bytes - sizeof value, sizeof value);
      return value;
    }
    template <class T>
    void set(T value) {
      std::memcpy(bytes + sizeof bytes - sizeof value, &value, sizeof value);
    }
    Kind kind = Kind::null;
    uint8_t size = 0;  // of a short text
    char bytes[14] = {};
  };
  static constexpr uint8_t elsewhere = 255;  // the size of what is shared

  Json(Kind kind, Shared* shared) {
    bits_.kind = kind;
    bits_.size = elsewhere;
    bits_.set(shared);
  }
  bool isShared() const { return bits_.size == elsewhere; }
  Shared* shared() const { return bits_.get<Shared*>(); }
  template <class T>
  T& as() const {
    return *static_cast<T*>(shared());
  }
  void free();

  static const Json null;
  Bits bits_;
};

struct Json::Entry {
  Json key;  // a text
  Json value;
};

}  // namespace engine
