#pragma once
#include <memory>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/scenes/node_copy.h"
#include "engine/space/material.h"

namespace engine {

class Mesh;

// Draws something of the scene. A renderer that is made from a template, or copied, has materials of its own.
class Renderer : public Component, public OwnsParts {
 public:
  int sortingOrder = 0;

  const std::vector<std::shared_ptr<Material>>& materials() const { return materials_; }
  Material* material() const { return materials_.empty() ? nullptr : materials_.front().get(); }
  void setMaterials(std::vector<std::shared_ptr<Material>> materials);
  void setMaterial(std::shared_ptr<Material> material);  // replaces the first material
  Material& addMaterial(Shader* shader);

  // For templates: one material for each shader.
  std::vector<Ref<Shader>> shaders() const;
  void setShaders(const std::vector<Ref<Shader>>& shaders);

 private:
  void copyParts() override;

  std::vector<std::shared_ptr<Material>> materials_;
};

class MeshRenderer : public Renderer {
 public:
  Ref<Mesh> mesh;
};

// For a mesh that bones bend.
class SkinnedMeshRenderer : public Renderer {
 public:
  Ref<Mesh> mesh;
  Ref<Node> rootBone;
  std::vector<Ref<Node>> bones;
};

void describe(Class<Renderer> c);
void describe(Class<MeshRenderer> c);
void describe(Class<SkinnedMeshRenderer> c);

}  // namespace engine
