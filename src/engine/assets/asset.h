#pragma once
#include <string>

#include "engine/objects/object.h"

namespace engine {

template <class T>
class Class;

// Something that comes out of an asset package. Whoever shows it holds a Ref to it.
class Asset : public Object {
 public:
  std::string name;
};

void describe(Class<Asset> c);

}  // namespace engine
