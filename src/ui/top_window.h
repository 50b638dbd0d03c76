#pragma once
#include <string>

namespace engine {
class Node;
}

namespace client {

class ResourceManagerAB;

// Makes a stored window in the layer above all others, for when no scripts run yet that could show one. Its panels are
// drawn in their order from `depth` on. Without the template the window is empty.
Node& makeTopWindow(ResourceManagerAB& packages, const std::string& path, int depth);

}  // namespace client
