#pragma once

namespace client {

// What ends a run from outside: its time, SIGINT and SIGTERM. The client is first asked to quit. A second later a
// script that still runs is stopped, and a process that is stuck even then is ended.
namespace ending {

constexpr int timeRanOut = 3;  // a signal's code is 128 and its number

void watch(double seconds);  // from now on; 0: there is no limit
int code();                  // the exit code for what has asked for the end, or 0 if nothing has

// To be called after the last frame: the scripts may run again for their last words, with a second of their own.
void leaveFrames();

}  // namespace ending
}  // namespace client
