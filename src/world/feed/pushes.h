#pragma once
#include <cmath>
#include <glm/vec2.hpp>

#include "net/msg_util.h"

namespace client {

// The subjects of ThingProxy, each in a file of its own. A function registers the handlers of its subject.
void listenToMovePushes();
void listenToFightPushes();
void listenToBuffPushes();
void listenToFollowerPushes();  // pets, companions and drops
void listenToNoticePushes();

// The handler gets the message whatever its error code …
template <ProtoStruct T>
void onPush(void (*handler)(const T&)) {
  the<MsgUtil>().on<T>([handler](const T& message, int) { handler(message); });
}

// … or only without one.
template <ProtoStruct T>
void onPushWithoutError(void (*handler)(const T&)) {
  the<MsgUtil>().on<T>([handler](const T& message, int errorCode) {
    if (errorCode == 0) handler(message);
  });
}

// Keeps a message from the scripts.
inline void ignorePush(int id) {
  the<MsgUtil>().addEventListener(std::to_string(id), [](const ByteCode&) {});
}

// Numbers of a message. One that is not finite ends its handler, which is logged.
inline float pushedNumber(float number) {
  if (!std::isfinite(number)) throw std::invalid_argument("the server has sent a number that is not finite");
  return number;
}
glm::vec2 pushedPoint(const auto& message) { return {pushedNumber(message.pixel_x), pushedNumber(message.pixel_y)}; }

}  // namespace client
