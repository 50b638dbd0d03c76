#pragma once
#include <string>

#include "engine/assets/asset.h"

namespace engine {

// A text, or bytes of which only client code knows the meaning.
class TextAsset : public Asset {
 public:
  std::string bytes;
};

void describe(Class<TextAsset> c);

}  // namespace engine
