#pragma once
#include <string>

namespace client {

// All that scripts can reach, a line for each member, out of the descriptions of the classes that have been listed.
std::string classList();

}  // namespace client
