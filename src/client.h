#pragma once

// Every source begins with this (see CMakeLists.txt): client code speaks of the engine without naming it.
namespace engine {}
namespace client {
using namespace engine;
}
