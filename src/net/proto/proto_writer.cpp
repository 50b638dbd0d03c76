#include "net/proto/proto_writer.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace client {
namespace {
constexpr size_t numberRoom = 16;  // for a key and a number, whose bytes are written eight at a time
constexpr size_t firstBuffer = 4096;

template <class T>
const T& as(const void* value) {
  return *static_cast<const T*>(value);
}

char* putBytes(char* at, const void* bytes, size_t size) {
  std::memcpy(at, bytes, size);
  return at + size;
}

char* putKey(char* at, const ProtoField& field) {
  std::memcpy(at, &field.key, sizeof(field.key));
  return at + field.keySize;
}

// Takes a number whose groups of 7 bits lie in a byte each, and marks all but the last as followed by more.
char* putGroups(char* at, uint64_t groups) {
  static constexpr uint64_t marks[] = {
      0, 0x80, 0x8080, 0x808080, 0x80808080, 0x8080808080, 0x808080808080, 0x80808080808080,
  };
  size_t last = size_t(63 - std::countl_zero(groups | 1)) / 8;
  groups |= marks[last];
  std::memcpy(at, &groups, sizeof(groups));
  return at + last + 1;
}

// Most numbers fit one byte; for the others the processor could not foretell branches on their size. So their groups
// move apart in three steps: adding the upper half of each piece 15, 3 and 1 times shifts it by 4, 2 and 1 bits.
char* putVarint(char* at, uint32_t value) {
  if (value < 128) {
    *at = char(value);
    return at + 1;
  }
  uint64_t groups = value + uint64_t(value & 0xf0000000) * 15;
  groups += (groups & 0x0fffc000) * 3;
  groups += groups & 0x3f803f80;
  return putGroups(at, groups);
}

char* putVarint(char* at, uint64_t value) {
  if (value >> 56) {
    for (; value >= 128; value >>= 7) *at++ = char(value | 128);
    *at++ = char(value);
    return at;
  }
  uint64_t groups = value + (value & 0xfffffff0000000) * 15;
  groups += (groups & 0x0fffc0000fffc000) * 3;
  groups += groups & 0x3f803f803f803f80;
  return putGroups(at, groups);
}

inline char* putInt32(char* at, const ProtoField& field, int32_t value) {
  at = putKey(at, field);
  return value >= 0 ? putVarint(at, uint32_t(value)) : putVarint(at, uint64_t(value));
}

// A list has all its numbers written. A single one is left out when it is 0, unless it is a float or double.
template <bool inList>
char* putNumber(char* at, const ProtoField& field, const void* value) {
  switch (field.type) {
    case ProtoType::int32:
      return putInt32(at, field, as<int32_t>(value));
    case ProtoType::int64:
    case ProtoType::uint64:
      return as<uint64_t>(value) || inList ? putVarint(putKey(at, field), as<uint64_t>(value)) : at;
    case ProtoType::uint32:
      return as<uint32_t>(value) || inList ? putVarint(putKey(at, field), as<uint32_t>(value)) : at;
    case ProtoType::boolean:
      return as<bool>(value) || inList ? putVarint(putKey(at, field), uint32_t(as<bool>(value))) : at;
    case ProtoType::float32:
      return putBytes(putKey(at, field), value, sizeof(float));
    default:
      return putBytes(putKey(at, field), value, sizeof(double));
  }
}
}  // namespace

std::string_view ProtoWriter::write(const ProtoClass& type, const void* message) {
  char* end = writeFields(type, message, buffer_.get());
  return {buffer_.get(), end};
}

// A record without any byte is left out. One byte is kept free for the length; a record that needs more moves up.
inline char* ProtoWriter::writeRecord(const ProtoField& field, const void* record, char* at) {
  const size_t header = field.keySize + 1;
  const size_t start = at - buffer_.get() + header;
  at = writeFields(field.record(), record, at + header);
  char* first = buffer_.get() + start;
  const size_t size = at - first;
  if (size == 0) return at - header;
  putKey(first - header, field);
  if (size < 128) {
    first[-1] = char(size);
    return at;
  }
  char length[numberRoom];
  const size_t lengthSize = putVarint(length, size) - length;
  std::memmove(first - 1 + lengthSize, first, size);
  std::memcpy(first - 1, length, lengthSize);
  return at + lengthSize - 1;
}

char* ProtoWriter::writeFields(const ProtoClass& type, const void* object, char* at) {
  // Room is made for all numbers at once, and again behind each value that may have any length.
  const size_t numbersRoom = type.fields.size() * numberRoom;
  at = room(at, numbersRoom);
  for (const ProtoField& field : type.fields) {
    const void* value = field.in(object);
    if (field.singleInt32) [[likely]] {
      if (as<int32_t>(value)) at = putInt32(at, field, as<int32_t>(value));
    } else if (!field.repeated && field.type < ProtoType::text) {
      at = putNumber<false>(at, field, value);
    } else if (field.repeated) {
      if (!as<AnyProtoList>(value).empty()) at = room(writeList(field, as<AnyProtoList>(value), at), numbersRoom);
    } else if (field.type == ProtoType::record) {
      at = room(writeRecord(field, value, at), numbersRoom);
    } else if (!as<std::string>(value).empty()) {
      at = room(writeText(field, as<std::string>(value), at), numbersRoom);
    }
  }
  return at;
}

char* ProtoWriter::writeList(const ProtoField& field, const AnyProtoList& list, char* at) {
  for (size_t i = 0; i < list.size(); ++i) {
    const void* value = list.at(i, *field.values);
    if (field.type < ProtoType::text) {
      at = putNumber<true>(room(at, numberRoom), field, value);
    } else if (field.type == ProtoType::record) {
      at = writeRecord(field, value, at);
    } else {
      at = writeText(field, as<std::string>(value), at);
    }
  }
  return at;
}

char* ProtoWriter::writeText(const ProtoField& field, const std::string& text, char* at) {
  at = putVarint(putKey(room(at, numberRoom + text.size()), field), uint32_t(text.size()));
  return putBytes(at, text.data(), text.size());
}

char* ProtoWriter::grow(char* at, size_t size) {
  const size_t written = at - buffer_.get();
  const size_t capacity = std::max(firstBuffer, 2 * (written + size));
  auto grown = std::make_unique_for_overwrite<char[]>(capacity);
  std::copy(buffer_.get(), at, grown.get());
  buffer_ = std::move(grown);
  end_ = buffer_.get() + capacity;
  return buffer_.get() + written;
}

}  // namespace client
