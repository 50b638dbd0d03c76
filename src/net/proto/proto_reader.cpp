#include "net/proto/proto_reader.h"

#include <utf8.h>

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <stdexcept>

#include "net/proto/proto_list.h"

namespace client {
namespace {
// Of one body: three bytes can make a record of a kilobyte.
constexpr size_t mostRecords = 100'000;

bool endsVarint(char byte) { return !(byte & 128); }

struct Varint {
  uint64_t value;
  const char* next;
};

// Any number of bytes: the shift of those that are too many starts again.
Varint readLongVarint(const char* at, const char* end) {
  uint64_t value = 0;
  for (unsigned shift = 0; at < end; shift += 7) {
    char byte = *at++;
    value |= uint64_t(byte & 127) << (shift & 63);
    if (endsVarint(byte)) break;
  }
  return {value, at};
}

// Up to 8 bytes are taken as one word, whose groups of 7 bits move together in three steps.
inline Varint readVarint(const char* at, const char* end) {
  if (end - at < 8) return readLongVarint(at, end);
  if (endsVarint(*at)) return {uint64_t(*at), at + 1};
  uint64_t groups;
  std::memcpy(&groups, at, sizeof(groups));
  uint64_t lastBytes = ~groups & 0x8080808080808080;
  if (!lastBytes) return readLongVarint(at, end);
  groups &= (lastBytes ^ (lastBytes - 1)) & 0x7f7f7f7f7f7f7f7f;
  groups -= (groups & 0x7f007f007f007f00) / 2;
  groups -= (groups & 0x3fff00003fff0000) / 4 * 3;
  groups -= (groups & 0x0fffffff00000000) / 16 * 15;
  return {groups, at + (std::countr_zero(lastBytes) + 1) / 8};
}

// The keys of all but a few unknown fields have one or two bytes.
inline Varint readKey(const char* at, const char* end) {
  if (endsVarint(*at)) return {uint64_t(*at), at + 1};
  if (end - at >= 2 && endsVarint(at[1])) return {uint64_t((at[0] & 127) | at[1] << 7), at + 2};
  return readLongVarint(at, end);
}

bool startsWithKey(const char* at, const char* end, const ProtoField& field) {
  if (end - at < field.keySize || *at != char(field.key)) return false;
  return field.keySize == 1 || at[1] == char(field.key >> 8);
}

const char* forward(const char* at, const char* end, int32_t size) {
  return size > 0 ? at + std::min<ptrdiff_t>(size, end - at) : at;
}

struct Block {
  const char* first;
  const char* end;
  int32_t announced;
  bool empty() const { return first == end; }
};

// A length and the bytes that it counts, as far as they are there.
Block readBlock(const char* at, const char* end) {
  auto [size, first] = readVarint(at, end);
  return {first, forward(first, end, int32_t(size)), int32_t(size)};
}

const char* skipValue(const char* at, const char* end, unsigned wireType) {
  switch (wireType) {
    case 0:
      return readVarint(at, end).next;
    case 1:
      return forward(at, end, 8);
    case 2:
      return readBlock(at, end).end;
    case 5:
      return forward(at, end, 4);
    default:
      return at;
  }
}

// What is missing at the end of the body reads as zeros.
template <class T>
inline const char* readFixed(const char* at, const char* end, void* value) {
  T bits = 0;
  if (end - at < ptrdiff_t(sizeof(T))) {
    std::memcpy(&bits, at, end - at);
    at = end;
  } else {
    std::memcpy(&bits, at, sizeof(T));
    at += sizeof(T);
  }
  std::memcpy(value, &bits, sizeof(T));
  return at;
}

inline const char* readNumber(const char* at, const char* end, ProtoType type, void* value) {
  if (type == ProtoType::float32) return readFixed<uint32_t>(at, end, value);
  if (type == ProtoType::float64) return readFixed<uint64_t>(at, end, value);
  auto [number, next] = readVarint(at, end);
  switch (type) {
    case ProtoType::int64:
    case ProtoType::uint64:
      *static_cast<uint64_t*>(value) = number;
      break;
    case ProtoType::boolean:
      *static_cast<bool*>(value) = uint32_t(number) != 0;
      break;
    default:
      *static_cast<uint32_t*>(value) = uint32_t(number);
  }
  return next;
}

const char* readText(const char* at, const char* end, const ProtoField& field, void* value) {
  Block block = readBlock(at, end);
  auto& text = *static_cast<std::string*>(value);
  if (field.type == ProtoType::text) {
    text.assign(block.first, block.end);
    if (!utf8::is_valid(text)) text = utf8::replace_invalid(text);
  } else if (block.announced > end - block.first) {
    throw std::runtime_error(
        fmt::format("{}: {} bytes announced, {} there", field.name, block.announced, end - block.first));
  } else {
    text.assign(block.first, block.end);
  }
  return block.end;
}
}  // namespace

void ProtoReader::read(std::string_view body, const ProtoClass& type, void* message) {
  records_ = bytes_ = 0;
  readFields(body.data(), body.data() + body.size(), type, message);
}

inline void ProtoReader::countBytes(size_t bytes, const ProtoField& field) {
  bytes_ += bytes;
  if (bytes_ > mostBytes) throw std::runtime_error(fmt::format("{}: more than {} bytes", field.name, mostBytes));
}

void ProtoReader::readFields(const char* at, const char* end, const ProtoClass& type, void* object) {
  const ProtoField* lastRecord = nullptr;
  while (at < end) {
    auto [key, next] = readKey(at, end);
    at = next;
    const uint64_t index = (key >> 3) - 1;
    if (index >= type.fields.size()) {
      at = skipValue(at, end, key & 7);
      continue;
    }
    // From here on the field alone says how its value is read, not the wire type.
    const ProtoField& field = type.fields[index];
    void* value = field.in(object);
    if (field.singleInt32) [[likely]] {
      auto [number, next] = readVarint(at, end);
      *static_cast<int32_t*>(value) = int32_t(number);
      at = next;
    } else if (field.type != ProtoType::record) {
      if (field.repeated) {
        countBytes(field.values->size, field);
        value = static_cast<AnyProtoList*>(value)->append(1, *field.values);
      }
      if (field.type < ProtoType::text) {
        at = readNumber(at, end, field.type, value);
      } else {
        at = readText(at, end, field, value);
        countBytes(static_cast<std::string*>(value)->size(), field);
      }
    } else if (field.repeated) {
      at = readRecords(at, end, field, value);
    } else {
      Block body = readBlock(at, end);
      at = body.end;
      if (body.empty()) continue;
      if (&field <= lastRecord) {  // perhaps not the first one, which it replaces
        field.values->destroy(value, 1);
        field.values->construct(value, 1);
      }
      lastRecord = std::max(lastRecord, &field);
      readFields(body.first, body.end, field.record(), value);
    }
  }
}

// Records of a list mostly follow each other: all of them get their memory at once. Empty ones don't count.
const char* ProtoReader::readRecords(const char* at, const char* end, const ProtoField& field, void* list) {
  size_t count = 0;
  const char* next = at;
  while (true) {
    Block body = readBlock(next, end);
    count += !body.empty();
    next = body.end;
    if (!startsWithKey(next, end, field)) break;
    next += field.keySize;
  }
  if (count == 0) return next;
  records_ += count;
  if (records_ > mostRecords) {
    throw std::runtime_error(fmt::format("{}: more than {} records", field.name, mostRecords));
  }

  const ProtoClass& type = field.record();
  countBytes(count * type.size, field);
  auto* record = static_cast<char*>(static_cast<AnyProtoList*>(list)->append(count, type));
  while (at < next) {
    Block body = readBlock(at, end);
    at = body.end;
    if (!body.empty()) {
      readFields(body.first, body.end, type, record);
      record += type.size;
    }
    if (at < next) at += field.keySize;
  }
  return next;
}

}  // namespace client
