#pragma once

namespace client {

// Tells the notification hub which commands the client has, and those who ask for something what does it.
void listCommands();

}  // namespace client
