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
  // The handler gets the decoded message and the error code. A body that doesn't decode is logged and skipped, so a
  // handler that has to act without one takes the packet, as above.
  template <ProtoStruct T>
  void on(std::type_identity_t<Callback<void(const T& message, int errorCode)>> handler) {
    auto decode = [handler](const ByteCode& packet) {
      guarded(T::protoClass.name,
              [&] { handler(ProtoFactory::deserialize<T>(packet.getBody()), packet.getErrorCode()); });
    };
    addEventListener(std::to_string(T::protoClass.id()), {handler.target().get(), std::move(decode)});
  }
  // `on<Proto50400109>(this, &PlayerProxy::rPlayerMove)`. The method may leave out the error code.
  template <ProtoStruct T, class Target, class Method>
  void on(Target* target, Method method) {
    auto call = [target, method](const T& message, [[maybe_unused]] int errorCode) {
      if constexpr (std::is_invocable_v<Method, Target*, const T&>) {
        std::invoke(method, target, message);
      } else {
        std::invoke(method, target, message, errorCode);
      }
    };
    on<T>({target, call});
  }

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
