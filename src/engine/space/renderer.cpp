#include "engine/space/renderer.h"

#include "engine/assets/mesh.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"

namespace engine {

void Renderer::setMaterials(std::vector<std::shared_ptr<Material>> materials) {
  std::erase(materials, nullptr);
  materials_ = std::move(materials);
}

void Renderer::setMaterial(std::shared_ptr<Material> material) {
  if (!materials_.empty()) materials_.erase(materials_.begin());
  if (material) materials_.insert(materials_.begin(), std::move(material));
}

Material& Renderer::addMaterial(Shader* shader) { return *materials_.emplace_back(std::make_shared<Material>(shader)); }

std::vector<Ref<Shader>> Renderer::shaders() const {
  std::vector<Ref<Shader>> shaders;
  for (auto& material : materials_) shaders.push_back(material->shader);
  return shaders;
}

void Renderer::setShaders(const std::vector<Ref<Shader>>& shaders) {
  materials_.clear();
  for (auto& shader : shaders) addMaterial(shader.get());
}

void Renderer::copyParts() {
  for (auto& material : materials_) material = material->copy();
}

namespace {

void setMaterialsFrom(Renderer& renderer, const std::vector<Value>& given) {
  std::vector<std::shared_ptr<Material>> materials;
  for (const Value& each : given) materials.push_back(Material::from(each));
  renderer.setMaterials(std::move(materials));
}

}  // namespace

void describe(Class<Renderer> c) {
  c.base<Component>()
      .field<&Renderer::sortingOrder>("sortingOrder")
      .property<&Renderer::shaders, &Renderer::setShaders>("shaders")
      .property<&Renderer::material,
                [](Renderer& renderer, Value given) { renderer.setMaterial(Material::from(given)); }>("material")
      .property<&Renderer::materials, &setMaterialsFrom>("materials");  // last: a copy gets the fields in this order
}

void describe(Class<MeshRenderer> c) { c.base<Renderer>().field<&MeshRenderer::mesh>("mesh"); }

void describe(Class<SkinnedMeshRenderer> c) {
  c.base<Renderer>()
      .field<&SkinnedMeshRenderer::mesh>("mesh")
      .field<&SkinnedMeshRenderer::rootBone>("rootBone")
      .field<&SkinnedMeshRenderer::bones>("bones");
}

}  // namespace engine
