#pragma once
#include "engine/objects/object.h"

namespace engine {
class Node;
class Renderer;
}  // namespace engine

namespace client {

// Gives materials the engine's own shader of the same name, in place of the one that came in their package. A material
// keeps a shader that the engine doesn't know.
struct EffectUitl {
  static void FixSharders(const Node& t);  // of `t` and all nodes below it, also of those that are off
  static void ApplyShader(const Renderer& item);
};

}  // namespace client
