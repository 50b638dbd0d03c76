#pragma once
#include <string>
#include <string_view>
#include <type_traits>

#include "net/proto/proto_layout.h"

namespace client {

struct ProtoClass;

enum class ProtoType : uint8_t { int32, int64, uint32, uint64, float32, float64, boolean, text, bytes, record };

// One field of a message or record. Code that knows a class only by its description reaches the values in an object by
//   field.in<int32_t>(object)              a number, or a std::string for texts and bytes
//   field.in(object)                       a record of the class field.record()
//   field.in<ProtoList<int32_t>>(object)   a list, when the field is repeated; AnyProtoList fits all
struct ProtoField {
  const char* name;
  const ProtoLayout* values;  // what one value is in memory; for a record, its class
  uint32_t place;             // of the value or list in an object
  ProtoType type;             // of one value
  bool repeated;
  bool singleInt32;  // like two thirds of all fields: the codec looks at this first
  uint8_t keySize;
  uint16_t key;  // the bytes that precede each value in a body: number and wire type

  constexpr ProtoField(unsigned number, const char* name, ProtoType type, bool repeated, size_t place,
                       const ProtoLayout& values)
      : name(name),
        values(&values),
        place(uint32_t(place)),
        type(type),
        repeated(repeated),
        singleInt32(type == ProtoType::int32 && !repeated) {
    constexpr unsigned wireTypes[] = {0, 0, 0, 0, 5, 1, 0, 2, 2, 2};
    unsigned whole = number << 3 | wireTypes[int(type)];
    keySize = whole < 128 ? 1 : 2;
    key = uint16_t(whole < 128 ? whole : (whole & 127) | 128 | whole >> 7 << 8);
  }

  const ProtoClass& record() const;

  void* in(void* object) const { return static_cast<char*>(object) + place; }
  const void* in(const void* object) const { return static_cast<const char*>(object) + place; }
  template <class T>
  T& in(void* object) const {
    return *static_cast<T*>(in(object));
  }
  template <class T>
  const T& in(const void* object) const {
    return *static_cast<const T*>(in(object));
  }
};

// The description of a message or record. Each generated struct has its own as `protoClass`.
struct ProtoClass : ProtoLayout {
  std::string_view name;
  std::span<const ProtoField> fields;  // the first has the number 1 in a body

  constexpr ProtoClass(std::string_view name, std::span<const ProtoField> fields, const ProtoLayout& layout)
      : ProtoLayout(layout), name(name), fields(fields) {}

  const ProtoField* find(std::string_view field) const;  // null when there is no field of this name
  int32_t id() const;                                    // of a message, as in its name; 0 for a record
};

inline const ProtoClass& ProtoField::record() const { return static_cast<const ProtoClass&>(*values); }

template <class T>
concept ProtoStruct = std::is_same_v<decltype(T::protoClass), const ProtoClass>;

template <class T>
inline constexpr ProtoLayout numberLayout{sizeof(T), {}, {}};
inline constexpr uint32_t textPlace[] = {0};
inline constexpr ProtoLayout textLayout{sizeof(std::string), textPlace, {}};

// What one value of a field is in memory.
template <class T>
constexpr const ProtoLayout& protoLayout() {
  if constexpr (std::is_arithmetic_v<T>) {
    return numberLayout<T>;
  } else if constexpr (std::is_same_v<T, std::string>) {
    return textLayout;
  } else {
    return T::protoClass;
  }
}

}  // namespace client
