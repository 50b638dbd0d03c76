#pragma once
#include <cstdint>

#include "engine/objects/object.h"

namespace client {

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
  WeakAsset,  // its path is given whole, without a folder for the type
  ABRef,      // a package that only others need
};

// The names of the types in tables and scripts, in the order of their numbers.
inline constexpr const char* resourceTypeNames[] = {
    "Texture", "Audio",         "Model",        "UI",    "FX",        "Combination",
    "Atlas",   "Font",          "UIFont",       "Lua",   "FBX",       "Material",
    "Shader",  "Custom_Prefab", "Combina_Pack", "Scene", "WeakAsset", "ABRef"};

void describe(Class<ResourceType> c);

}  // namespace client
