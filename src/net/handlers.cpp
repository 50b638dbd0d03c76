#include "net/handlers.h"

namespace client {

void onMessage(int id, Callback<void(int)> handler) {
  the<MsgUtil>().addEventListener(std::to_string(id), {handler.target().get(), [handler](const ByteCode& packet) {
                                                         handler(packet.getErrorCode());
                                                       }});
}

void onSuccess(int id, Callback<void()> handler) {
  onMessage(id, {handler.target().get(), [handler](int errorCode) {
                   if (errorCode == 0) handler();
                 }});
}

void ignoreMessage(int id) {
  onMessage(id, [](int) {});
}

}  // namespace client
