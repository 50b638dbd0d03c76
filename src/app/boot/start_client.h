#pragma once

namespace client {

// Begins a client's life in its first scene. The settings are there already; the main loop does the rest.
void startClient();

}  // namespace client
