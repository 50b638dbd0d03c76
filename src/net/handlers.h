#pragma once
#include <cmath>
#include <glm/vec2.hpp>
#include <stdexcept>

#include "net/msg_util.h"

namespace client {

// How to handle a message of the server. The name says when the handler runs, its parameters what it gets:
//
//   onMessage(handler)        the decoded message, whatever the error code, and that code if the handler takes it
//   onMessage(id, handler)    only the error code: for messages without a class, or whose body doesn't matter
//   onSuccess(handler)        the decoded message, unless it carries an error
//   onSuccess(id, handler)    nothing; it isn't called for a message with an error
//   ignoreMessage(id)         does nothing with the message but keep it from the scripts
//
// A handler is a function, or an object and a method of it that is called as long as the object lives. When a body
// doesn't decode, an error is logged and the handler is not called. A handler that has to act even then takes the
// packet itself, with `MsgUtil::addEventListener`.
//
// The scripts no longer get a message that has a handler, unless it carries an error. So a new one belongs into the
// list "Messages that the client handles" of docs/your-game.md.

// What the functions below are made of.
template <ProtoStruct T>
void addDecodingHandler(Callback<void(const T& message, int errorCode)> handler) {
  auto decode = [handler](const ByteCode& packet) {
    guarded(T::protoClass.name,
            [&] { handler(ProtoFactory::deserialize<T>(packet.getBody()), packet.getErrorCode()); });
  };
  the<MsgUtil>().addEventListener(std::to_string(T::protoClass.id()), {handler.target().get(), std::move(decode)});
}

template <ProtoStruct T, class... ErrorCode>
void onMessage(void (*handler)(const T&, ErrorCode...)) {
  addDecodingHandler<T>([=](const T& message, int errorCode) { handler(message, ErrorCode(errorCode)...); });
}
template <ProtoStruct T, class Target, class... ErrorCode>
void onMessage(Target* target, void (Target::*handler)(const T&, ErrorCode...)) {
  addDecodingHandler<T>(
      {target, [=](const T& message, int errorCode) { (target->*handler)(message, ErrorCode(errorCode)...); }});
}
void onMessage(int id, Callback<void(int errorCode)> handler);

template <ProtoStruct T>
void onSuccess(void (*handler)(const T&)) {
  addDecodingHandler<T>([=](const T& message, int errorCode) {
    if (errorCode == 0) handler(message);
  });
}
template <ProtoStruct T, class Target>
void onSuccess(Target* target, void (Target::*handler)(const T&)) {
  addDecodingHandler<T>({target, [=](const T& message, int errorCode) {
                           if (errorCode == 0) (target->*handler)(message);
                         }});
}
void onSuccess(int id, Callback<void()> handler);

void ignoreMessage(int id);

// Numbers of a message. One that is not finite ends its handler, which is logged.
inline float pushedNumber(float number) {
  if (!std::isfinite(number)) throw std::invalid_argument("the server has sent a number that is not finite");
  return number;
}
glm::vec2 pushedPoint(const auto& message) { return {pushedNumber(message.pixel_x), pushedNumber(message.pixel_y)}; }

}  // namespace client
