/*
 * Makes root nodes that show a flat rectangle and collide with the same one. The nodes point to
 * shared meshes instead of owning copies, so a change to one mesh shows in each shape made from
 * it.
 */
#include "engine/stage/flat_shapes.h"

#include "engine/scenes/scenes.h"
#include "engine/space/mesh_collider.h"
#include "engine/space/renderer.h"

namespace engine {
namespace {

struct FlatMeshes {
  FlatMeshes() {
    span(quad, {0.5f, 0, 0}, {0, 0.5f, 0});
    span(plane, {5, 0, 0}, {0, 0, 5});
  }
  static void span(Mesh& mesh, glm::vec3 a, glm::vec3 b) {
    // For the quad the corners run (-0.5, -0.5), (0.5, -0.5), (0.5, 0.5), (-0.5, 0.5); both
    // triangles share the diagonal from corner 0 to corner 2.
    mesh.set({-a - b, a - b, a + b, b - a}, {0, 1, 2, 0, 2, 3});
  }

  Mesh quad, plane;
};

Node& makeShape(std::string name, Mesh& mesh) {
  Node& node = the<Scenes>().make(std::move(name));
  auto& renderer = node.add<MeshRenderer>();
  renderer.mesh = &mesh;
  renderer.addMaterial(nullptr);
  node.add<MeshCollider>().mesh = &mesh;
  return node;
}

}  // namespace

Node& makeQuad(std::string name) { return makeShape(std::move(name), the<FlatMeshes>().quad); }
Node& makePlane(std::string name) { return makeShape(std::move(name), the<FlatMeshes>().plane); }

}  // namespace engine
