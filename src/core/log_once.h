#pragma once
#include <string>

namespace client {

// For faults of the content that the client meets again and again.
void logErrorOnce(const std::string& text);

}  // namespace client
