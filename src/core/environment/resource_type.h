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
  WeakAsset,  // a path given whole, without a folder for its type
  ABRef,      // a package that only others need
};

// As tables and scripts write them, by number.
inline constexpr const char* resourceTypeNames[] = {
    "Texture", "Audio",         "Model",        "UI",    "FX",        "Combination",
    "Atlas",   "Font",          "UIFont",       "Lua",   "FBX",       "Material",
    "Shader",  "Custom_Prefab", "Combina_Pack", "Scene", "WeakAsset", "ABRef"};

void describe(Class<ResourceType> c);

}  // namespace client
