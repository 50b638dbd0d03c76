#pragma once
#include <string>

#include "engine/object.h"

namespace engine {

// Something that comes out of an asset package. Whoever shows it holds a Ref to it.
class Asset : public Object {
 public:
  std::string name;
};

}  // namespace engine
