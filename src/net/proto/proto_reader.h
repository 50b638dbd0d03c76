#pragma once
#include <string_view>

#include "net/proto/proto_class.h"

namespace client {

// Turns a body into a message. It takes what is there: unknown fields are skipped, and a body may end anywhere.
class ProtoReader {
 public:
  static constexpr size_t mostBytes = 16 << 20;  // that a message may take in memory

  // The message has its defaults before. Throws when the body asks for more memory than it can have a use for.
  void read(std::string_view body, const ProtoClass& type, void* message);

 private:
  // Each reads from the given position on, and returns the position behind what it has read.
  void readFields(const char* at, const char* end, const ProtoClass& type, void* object);
  const char* readRecords(const char* at, const char* end, const ProtoField& field, void* list);
  void countBytes(size_t bytes, const ProtoField& field);

  size_t records_ = 0, bytes_ = 0;  // made so far
};

}  // namespace client
