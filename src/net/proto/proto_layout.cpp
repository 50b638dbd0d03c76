#include "net/proto/proto_layout.h"

#include <cstring>
#include <memory>
#include <string>
#include <utility>

#include "net/proto/proto_list.h"

namespace client {
namespace {
template <class Part>
Part* partAt(void* objects, size_t place) {
  return reinterpret_cast<Part*>(static_cast<char*>(objects) + place);
}
template <class Part>
const Part& partAt(const void* objects, size_t place) {
  return *reinterpret_cast<const Part*>(static_cast<const char*>(objects) + place);
}
}  // namespace

void ProtoLayout::construct(void* objects, size_t count) const {
  std::memset(objects, 0, size * count);  // also makes the lists: an empty one is all zeros
  if (texts.empty()) return;
  for (size_t object = 0; object < size * count; object += size) {
    for (uint32_t place : texts) std::construct_at(partAt<std::string>(objects, object + place));
  }
}

void ProtoLayout::copy(void* into, const void* from, size_t count) const {
  std::memcpy(into, from, size * count);
  for (size_t object = 0; object < size * count; object += size) {
    for (uint32_t place : texts) {
      std::construct_at(partAt<std::string>(into, object + place), partAt<std::string>(from, object + place));
    }
    for (const List& list : lists) {
      auto* copied = std::construct_at(partAt<AnyProtoList>(into, object + list.place));
      copied->copy(partAt<AnyProtoList>(from, object + list.place), *list.elements);
    }
  }
}

void ProtoLayout::relocate(void* into, void* from, size_t count) const {
  std::memcpy(into, from, size * count);
  if (texts.empty()) return;
  for (size_t object = 0; object < size * count; object += size) {
    for (uint32_t place : texts) {
      auto* old = partAt<std::string>(from, object + place);
      std::construct_at(partAt<std::string>(into, object + place), std::move(*old));
      std::destroy_at(old);
    }
  }
}

void ProtoLayout::destroy(void* objects, size_t count) const {
  if (texts.empty() && lists.empty()) return;
  for (size_t object = 0; object < size * count; object += size) {
    for (uint32_t place : texts) std::destroy_at(partAt<std::string>(objects, object + place));
    for (const List& list : lists) partAt<AnyProtoList>(objects, object + list.place)->clear(*list.elements);
  }
}

}  // namespace client
