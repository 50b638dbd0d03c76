#pragma once
#include <cstdint>

namespace client {

// A request without a body.
struct BaseCmd {
  int32_t typeId;
};

}  // namespace client
