#pragma once
#include <string>

namespace client {

// The encoded fields of a message, as the scripts send and receive them. A type of its own, as a text in the same place
// would mean something else.
struct MessageBody {
  std::string bytes;
};

}  // namespace client
