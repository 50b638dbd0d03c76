#pragma once
#include <memory>
#include <utility>

#include "net/proto/proto_class.h"

namespace client {

// Any message or record, for code that takes them all. Copies share the one object.
class ProtoMessage {
 public:
  ProtoMessage() = default;
  explicit ProtoMessage(const ProtoClass& type);  // a new object with its defaults
  template <ProtoStruct T>
  ProtoMessage(T message) : ProtoMessage(T::protoClass) {
    *as<T>() = std::move(message);
  }

  explicit operator bool() const { return type_; }
  const ProtoClass& type() const { return *type_; }
  void* object() const { return object_.get(); }
  template <ProtoStruct T>
  T* as() const {  // null for a message of another class
    return type_ == &T::protoClass ? static_cast<T*>(object()) : nullptr;
  }

 private:
  const ProtoClass* type_ = nullptr;
  std::shared_ptr<void> object_;
};

}  // namespace client
