#pragma once
#include <string>
#include <string_view>

namespace client {

// A name that a player chose, without the marks that would change the look of the text around it.
std::string unmarked(std::string_view name);

}  // namespace client
