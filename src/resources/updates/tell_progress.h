#pragma once
#include <cstdint>

namespace client {

// Shows in the loading window how many bytes of a download have come.
void tellProgress(int64_t done, int64_t total);

}  // namespace client
