#pragma once

namespace client {

// The world ends, and its timers with it: puts back whatever in fights would wait for one of their jobs.
void endFights();

}  // namespace client
