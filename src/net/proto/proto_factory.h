#pragma once
#include <span>
#include <string>
#include <string_view>

#include "net/proto/proto_message.h"

namespace client {

// The classes of the protocol by name, and the way of messages to bodies and back.
class ProtoFactory {
 public:
  // None when the protocol has no such class.
  static const ProtoClass* find(std::string_view name);
  static const ProtoClass* find(int32_t id);

  static ProtoMessage create(std::string_view name);  // empty when there is no such class
  static void recycle(const ProtoMessage& message);   // gives it its defaults again, for all who hold it

  static std::string serialize(const ProtoMessage& message);
  template <ProtoStruct T>
  static std::string serialize(const T& message) {
    return serialize(T::protoClass, &message);
  }

  // These throw when a body can't be taken or there is no such class.
  static ProtoMessage deserialize(std::string_view body, std::string_view name);
  template <ProtoStruct T>
  static T deserialize(std::string_view body) {
    T message;
    deserialize(body, T::protoClass, &message);
    return message;
  }

  static const std::span<const ProtoClass* const> classes;  // by name; generated with the structs

 private:
  static std::string serialize(const ProtoClass& type, const void* message);
  static void deserialize(std::string_view body, const ProtoClass& type, void* message);
};

}  // namespace client
