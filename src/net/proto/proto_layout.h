#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

namespace client {

// What the objects of a class are in memory: plain bytes that begin as zeros, and the texts and lists among them,
// those inside its records included. The code that reads this makes, copies and ends the objects of every class: code
// of their own for thousands of classes would take minutes to compile.
struct ProtoLayout {
  struct List {
    uint32_t place;
    const ProtoLayout* elements;
  };

  uint32_t size;
  std::span<const uint32_t> texts;  // their places
  std::span<const List> lists;

  // Each works on `count` objects side by side.
  void construct(void* objects, size_t count) const;
  void copy(void* into, const void* from, size_t count) const;  // into memory that holds no objects yet
  // Like `copy`, but also ends the objects that it copies from.
  void relocate(void* into, void* from, size_t count) const;
  void destroy(void* objects, size_t count) const;
};

}  // namespace client
