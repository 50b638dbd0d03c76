#pragma once
#include <functional>
#include <string>
#include <vector>

namespace client {

struct Options;

// The whole program, from its arguments to its exit code. `beforeStart` comes when the game has been installed.
int runProgram(const std::vector<std::string>& arguments, const std::function<void(const Options&)>& beforeStart = {});

}  // namespace client
