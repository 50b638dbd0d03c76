#include "engine/space/renderer.h"

#include "engine/classes/class.h"

namespace engine {

Material& Renderer::addMaterial(Shader* shader) {
  materials_.push_back(std::make_unique<Material>());
  materials_.back()->shader = shader;
  return *materials_.back();
}

std::vector<Ref<Shader>> Renderer::shaders() const {
  std::vector<Ref<Shader>> shaders;
  for (auto& material : materials_) shaders.push_back(material->shader);
  return shaders;
}

void Renderer::setShaders(const std::vector<Ref<Shader>>& shaders) {
  materials_.clear();
  for (auto& shader : shaders) addMaterial(shader.get());
}

void describe(Class<Renderer> c) {
  c.base<Component>()
      .field<&Renderer::sortingOrder>("sortingOrder")
      .property<&Renderer::material>("material")
      .property<[](const Renderer& renderer) {
        std::vector<Material*> materials;
        for (auto& material : renderer.materials()) materials.push_back(material.get());
        return materials;
      }>("materials")
      .property<&Renderer::shaders, &Renderer::setShaders>("shaders");
}

}  // namespace engine
