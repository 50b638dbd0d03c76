#pragma once
#include <memory>
#include <vector>

#include "engine/objects/object.h"

namespace engine {
class Material;
class Node;
class Shader;
}  // namespace engine

namespace client {

// Turns the parts of a model that has been hit white for 12 ticks.
class HitFlash : public Object {
 public:
  void begin(const Node& model);  // nothing while one runs
  void end();

 private:
  struct Saved {
    std::shared_ptr<Material> material;
    Ref<Shader> shader;
  };
  std::vector<Saved> saved_;
};

}  // namespace client
