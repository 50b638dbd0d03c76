#pragma once
#include <memory>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/space/material.h"

namespace engine {

// Draws something of the scene with materials of its own.
class Renderer : public Component {
 public:
  int sortingOrder = 0;

  const std::vector<std::unique_ptr<Material>>& materials() const { return materials_; }
  Material* material() const { return materials_.empty() ? nullptr : materials_.front().get(); }
  Material& addMaterial(Shader* shader);

  // For templates: one material for each shader.
  std::vector<Ref<Shader>> shaders() const;
  void setShaders(const std::vector<Ref<Shader>>& shaders);

 private:
  std::vector<std::unique_ptr<Material>> materials_;
};

void describe(Class<Renderer> c);

}  // namespace engine
