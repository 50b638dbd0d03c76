#pragma once
#include <string>
#include <string_view>

#include "engine/callback.h"
#include "engine/string_map.h"
#include "net/byte_code.h"

namespace client {
using namespace engine;

// Who handles which message, by its id as text: one handler for each. A handler may also stand under the name of a
// connection: it is called without a packet when that has connected.
class MsgUtil {
 public:
  using Handler = Callback<void(const ByteCode& packet)>;

  void addEventListener(std::string_view msgID, Handler func);
  bool removeEventListener(std::string_view msgID);
  void removeAllEventListener() { handlers_.clear(); }
  bool callFunc(std::string_view msgID, const ByteCode& packet) const;  // false when nobody handles it

 private:
  StringMap<Handler> handlers_;
};

}  // namespace client
