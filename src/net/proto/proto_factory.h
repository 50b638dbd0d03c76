#pragma once
#include <span>
#include <string>
#include <string_view>

#include "net/proto/proto_message.h"

namespace client {

// Finds the classes of the protocol and turns messages into bodies and back. Code that knows its message writes
//   std::string body = ProtoFactory::serialize(Proto10400120{.angle = 90});
//   auto reply = ProtoFactory::deserialize<Proto50400120>(body);
class ProtoFactory {
 public:
  // Null when the protocol has no such class.
  static const ProtoClass* find(std::string_view name);
  static const ProtoClass* find(int32_t id);

  static ProtoMessage create(std::string_view name);  // empty when there is no such class
  static void recycle(const ProtoMessage& message);   // gives the message its defaults again, for all who hold it

  static std::string serialize(const ProtoMessage& message);
  template <ProtoStruct T>
  static std::string serialize(const T& message) {
    return serialize(T::protoClass, &message);
  }

  // These throw when a body asks for more memory than it can have a use for, or when there is no such class.
  static ProtoMessage deserialize(std::string_view body, std::string_view name);
  static ProtoMessage deserialize(std::string_view body, const ProtoClass& type);
  template <ProtoStruct T>
  static T deserialize(std::string_view body) {
    T message;
    read(body, T::protoClass, &message);
    return message;
  }

  static const std::span<const ProtoClass* const> classes;  // by name; generated with the structs

 private:
  static std::string serialize(const ProtoClass& type, const void* message);
  static void read(std::string_view body, const ProtoClass& type, void* message);
};

}  // namespace client
