#pragma once

struct lua_State;

namespace client {

class ProtoMessage;

// The module "messages": the scripts write and read the bodies of messages as tables, by the class's name or id.
//
//   local body = messages.encode(10400120, {angle = 90})
//   NetworkManager.Instance:SendSocket(10400120, body)
//   messages.decode("Proto50400120", body).error
int openMessages(lua_State* state);

void push(lua_State* state, const ProtoMessage& message);  // as a table

}  // namespace client
