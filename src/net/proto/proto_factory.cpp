#include "net/proto/proto_factory.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "net/proto/proto_reader.h"
#include "net/proto/proto_writer.h"

namespace client {

const ProtoClass* ProtoFactory::find(std::string_view name) {
  auto found = std::ranges::lower_bound(classes, name, {}, [](const ProtoClass* type) { return type->name; });
  return found != classes.end() && (*found)->name == name ? *found : nullptr;
}

const ProtoClass* ProtoFactory::find(int32_t id) { return find(fmt::format("Proto{}", id)); }

ProtoMessage ProtoFactory::create(std::string_view name) {
  const ProtoClass* type = find(name);
  return type ? ProtoMessage(*type) : ProtoMessage();
}

void ProtoFactory::recycle(const ProtoMessage& message) {
  message.type().destroy(message.object(), 1);
  message.type().construct(message.object(), 1);
}

std::string ProtoFactory::serialize(const ProtoMessage& message) { return serialize(message.type(), message.object()); }

std::string ProtoFactory::serialize(const ProtoClass& type, const void* message) {
  ProtoWriter writer;
  return std::string(writer.write(type, message));
}

ProtoMessage ProtoFactory::deserialize(std::string_view body, std::string_view name) {
  const ProtoClass* type = find(name);
  if (!type) throw std::invalid_argument(fmt::format("the protocol has no class {}", name));
  return deserialize(body, *type);
}

ProtoMessage ProtoFactory::deserialize(std::string_view body, const ProtoClass& type) {
  ProtoMessage message(type);
  read(body, type, message.object());
  return message;
}

void ProtoFactory::read(std::string_view body, const ProtoClass& type, void* message) {
  ProtoReader().read(body, type, message);
}

}  // namespace client
