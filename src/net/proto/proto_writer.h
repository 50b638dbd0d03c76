#pragma once
#include <memory>
#include <string_view>

#include "net/proto/proto_list.h"

namespace client {

// Turns messages into bodies, in one buffer that it uses again.
class ProtoWriter {
 public:
  // The body, until the next call.
  std::string_view write(const ProtoClass& type, const void* message);
  template <ProtoStruct T>
  std::string_view write(const T& message) {
    return write(T::protoClass, &message);
  }

 private:
  // Each writes at the given position, and returns the position behind what it has written. The buffer may have moved
  // by then.
  char* writeFields(const ProtoClass& type, const void* object, char* at);
  char* writeList(const ProtoField& field, const AnyProtoList& list, char* at);
  char* writeText(const ProtoField& field, const std::string& text, char* at);
  char* writeRecord(const ProtoField& field, const void* record, char* at);
  // There is always room for the header of one more record.
  char* room(char* at, size_t size) {
    return size_t(end_ - at) >= size + headerRoom ? at : grow(at, size + headerRoom);
  }
  char* grow(char* at, size_t size);

  static constexpr size_t headerRoom = 16;

  std::unique_ptr<char[]> buffer_;
  char* end_ = nullptr;
};

}  // namespace client
