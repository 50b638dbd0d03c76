#include "net/proto/proto_message.h"

namespace client {

ProtoMessage::ProtoMessage(const ProtoClass& type) : type_(&type) {
  void* object = operator new(type.size);
  type.construct(object, 1);
  object_.reset(object, [&type](void* object) {
    type.destroy(object, 1);
    operator delete(object);
  });
}

}  // namespace client
