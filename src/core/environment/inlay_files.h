#pragma once
#include "engine/texts/string_map.h"

namespace client {

// The files whose newest copy is the one that was installed with the client, by their path below the resource root.
// Filled in by the version check; until then all packages come from one place.
struct InlayFiles {
  StringSet paths;
  bool known = false;
};

}  // namespace client
