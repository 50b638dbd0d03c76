#pragma once
#include <cstdint>

namespace engine {
template <class T>
class Class;
}

namespace client {
using namespace engine;

// The kind of a resource. Tables and scripts know the numbers.
enum class ResourceType : int32_t {
  Texture,
  Audio,
  Model,
  UI,
  FX,
  Combination,
  Atlas,
  Font,
  UIFont,
  Lua,
  FBX,
  Material,
  Shader,
  Custom_Prefab,
  Combina_Pack,
  Scene,
  WeakAsset,  // a path given whole, without a folder for its type
  ABRef,      // a package that only others need
};

void describe(Class<ResourceType> c);

}  // namespace client
