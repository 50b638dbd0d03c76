#pragma once
#include <algorithm>
#include <initializer_list>
#include <string>
#include <utility>

#include "net/proto/proto_class.h"

namespace client {

// A list of a message, for code that knows its elements only from their description.
class AnyProtoList {
 public:
  size_t size() const { return size_; }
  bool empty() const { return size_ == 0; }
  void* at(size_t index, const ProtoLayout& elements) const { return first_ + index * elements.size; }

  void* append(size_t count, const ProtoLayout& elements);  // the first of the new ones, which have their defaults
  void copy(const AnyProtoList& other, const ProtoLayout& elements);  // into an empty list
  void clear(const ProtoLayout& elements);

 protected:
  char* first_ = nullptr;
  uint32_t size_ = 0;
  uint32_t capacity_ = 0;
};

// A list of a message, to be used like a std::vector.
template <class T>
class ProtoList : public AnyProtoList {
 public:
  using value_type = T;

  ProtoList() = default;
  ProtoList(std::initializer_list<T> values) {
    for (const T& value : values) push_back(value);
  }
  ProtoList(const ProtoList& other) { copy(other, protoLayout<T>()); }
  ProtoList(ProtoList&& other) noexcept { swap(other); }
  ProtoList& operator=(ProtoList other) noexcept {
    swap(other);
    return *this;
  }
  ~ProtoList() { clear(); }

  T* data() { return reinterpret_cast<T*>(first_); }
  const T* data() const { return reinterpret_cast<const T*>(first_); }
  T* begin() { return data(); }
  T* end() { return data() + size_; }
  const T* begin() const { return data(); }
  const T* end() const { return data() + size_; }
  T& operator[](size_t index) { return data()[index]; }
  const T& operator[](size_t index) const { return data()[index]; }
  T& front() { return data()[0]; }
  const T& front() const { return data()[0]; }
  T& back() { return data()[size_ - 1]; }
  const T& back() const { return data()[size_ - 1]; }

  T& emplace_back() { return *static_cast<T*>(append(1, protoLayout<T>())); }
  void push_back(T value) { emplace_back() = std::move(value); }
  void clear() { AnyProtoList::clear(protoLayout<T>()); }

  friend bool operator==(const ProtoList& a, const ProtoList& b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end());
  }

 private:
  void swap(ProtoList& other) {
    std::swap(first_, other.first_);
    std::swap(size_, other.size_);
    std::swap(capacity_, other.capacity_);
  }
};

}  // namespace client
