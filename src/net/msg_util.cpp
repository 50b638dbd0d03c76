#include "net/msg_util.h"

namespace client {

void MsgUtil::addEventListener(std::string_view msgID, Handler func) {
  handlers_.insert_or_assign(std::string(msgID), std::move(func));
}

bool MsgUtil::removeEventListener(std::string_view msgID) {
  auto found = handlers_.find(msgID);
  if (found == handlers_.end()) return false;
  handlers_.erase(found);
  return true;
}

bool MsgUtil::callFunc(std::string_view msgID, const ByteCode& packet) const {
  auto found = handlers_.find(msgID);
  if (found == handlers_.end() || !found->second) return false;
  Handler handler = found->second;  // it may remove itself
  handler(packet);
  return true;
}

}  // namespace client
