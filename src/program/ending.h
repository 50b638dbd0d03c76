#pragma once

namespace client {

// What ends a run from outside: its time, SIGINT and SIGTERM. The client is asked first. A second later a script that
// still runs is stopped, and a process that is stuck even then is ended.
namespace ending {

constexpr int timeRanOut = 3;  // a signal's code is 128 and its number

void watch(double seconds);  // from now on; 0: there is no limit
int code();                  // of what has asked for the end, else 0

// The frames have ended. The scripts may run again for their last words, with a second of their own.
void leaveFrames();

}  // namespace ending
}  // namespace client
