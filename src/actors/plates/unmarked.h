#pragma once
#include <string>
#include <string_view>

namespace client {

// A name that a player chose, without the marks that would change the look of the text around it.
std::string unmarked(std::string_view name);

// The same for such a name within a longer text, whose own marks stay.
std::string unmarkedIn(std::string text, std::string_view name);

}  // namespace client
