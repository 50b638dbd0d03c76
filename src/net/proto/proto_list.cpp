#include "net/proto/proto_list.h"

#include <algorithm>

namespace client {

void* AnyProtoList::append(size_t count, const ProtoLayout& elements) {
  if (count == 0) return nullptr;
  if (count > capacity_ - size_) {
    size_t capacity = std::max(size_ + count, size_t(capacity_) * 2);
    char* moved = new char[capacity * elements.size];
    if (first_) elements.relocate(moved, first_, size_);
    delete[] first_;
    first_ = moved;
    capacity_ = uint32_t(capacity);
  }
  void* added = at(size_, elements);
  elements.construct(added, count);
  size_ += uint32_t(count);
  return added;
}

void AnyProtoList::copy(const AnyProtoList& other, const ProtoLayout& elements) {
  if (other.empty()) return;
  first_ = new char[other.size_ * elements.size];
  capacity_ = other.size_;
  elements.copy(first_, other.first_, other.size_);
  size_ = other.size_;
}

void AnyProtoList::clear(const ProtoLayout& elements) {
  if (!first_) return;
  elements.destroy(first_, size_);
  delete[] first_;
  first_ = nullptr;
  size_ = capacity_ = 0;
}

}  // namespace client
