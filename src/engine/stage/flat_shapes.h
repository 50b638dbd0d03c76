#pragma once
#include <string>

namespace engine {

class Node;

// New roots with a MeshRenderer, one material without a shader, and a MeshCollider.
Node& makeQuad(std::string name);   // 1 × 1, upright: along x and y
Node& makePlane(std::string name);  // 10 × 10, lying: along x and z

}  // namespace engine
