#pragma once
#include <set>
#include <string>

#include "engine/assets/asset.h"

namespace engine {

// How a material is drawn, known by its name and the properties that it reads.
class Shader : public Asset {
 public:
  std::set<std::string, std::less<>> properties;
  int renderQueue = 2000;  // of materials that set none of their own
  bool supported = true;   // by this device
};

void describe(Class<Shader> c);

}  // namespace engine
