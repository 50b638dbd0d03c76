#pragma once

namespace engine {
class ScriptMachine;
}

namespace client {

// The module "messages": the scripts write and read the bodies of messages as tables, by the class's name or id.
//
//   local body = messages.encode(10400120, {angle = 90})
//   NetworkManager.Instance:SendSocket(10400120, body)
//   messages.decode("Proto50400120", body).error
//
// A message that client code hands to them arrives as such a table too. A field of bytes, such as a link in the chat,
// reads as a string, which `decode` takes as well; such a field can also be given a body. `messages.body(text)` and
// `messages.bytes(body)` convert, for messages that have no class.
void addMessages(ScriptMachine& scripts);

}  // namespace client
