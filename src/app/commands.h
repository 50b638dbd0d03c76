#pragma once

namespace client {

// Tells the notification hub which commands the client has, and lower rooms which windows and resources come from the
// rooms above them.
void listCommands();

}  // namespace client
