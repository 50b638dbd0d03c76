#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/log.h"
#include "engine/objects/callback.h"
#include "engine/texts/string_map.h"
#include "net/byte_code.h"
#include "net/proto/proto_factory.h"

namespace client {

// Who handles which message, by its id as text: one handler for each. A handler may also stand under the name of a
// connection: it is called without a packet when that has connected.
class MsgUtil {
 public:
  using Handler = Callback<void(const ByteCode& packet)>;

  void addEventListener(std::string_view msgID, Handler func);
  bool removeEventListener(std::string_view msgID);
  void removeAllEventListener() { handlers_.clear(); }
  const StringMap<Handler>& handlers() const { return handlers_; }
  bool callFunc(std::string_view msgID, const ByteCode& packet) const;  // false when nobody handles it

  // None, and an error in the log, for a body that can't be read.
  template <ProtoStruct T>
  static std::optional<T> unSerialize(std::string_view body) {
    std::optional<T> message;
    guarded(T::protoClass.name, [&] { message = ProtoFactory::deserialize<T>(body); });
    return message;
  }

 private:
  StringMap<Handler> handlers_;
};

}  // namespace client
