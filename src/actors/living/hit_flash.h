#pragma once
#include <memory>
#include <vector>

#include "engine/objects/object.h"
#include "engine/values/color.h"

namespace engine {
class Material;
class Node;
class Shader;
}  // namespace engine

namespace client {

// Shows the parts of a model in white for 12 ticks after a hit.
class HitFlash : public Object {
 public:
  void begin(const Node& model);  // does nothing while a flash runs
  void end();

 private:
  struct Saved {
    std::shared_ptr<Material> material;
    Ref<Shader> shader;
    Color color;
  };
  std::vector<Saved> saved_;
};

}  // namespace client
