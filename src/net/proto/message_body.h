#pragma once
#include <string>

namespace client {

// The encoded fields of a message, as the scripts send and receive them. Not a text for them: where a text may stand in
// its place, it means something else.
struct MessageBody {
  std::string bytes;
};

}  // namespace client
