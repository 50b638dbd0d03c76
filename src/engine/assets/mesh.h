#pragma once
#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/asset.h"

namespace engine {

// A shape made of triangles.
class Mesh : public Asset {
 public:
  Mesh();
  ~Mesh() override;

  // Three corners for each triangle, as indices of points. `set` and `readObj` throw when something is wrong with a
  // shape, and then keep the present one.
  void set(std::vector<glm::vec3> points, std::vector<int> corners);
  void readObj(const std::string& text);

  const std::vector<glm::vec3>& points() const { return points_; }
  const std::vector<int>& corners() const { return corners_; }

  // The least t from 0 to `limit` for which origin + way × t lies on a triangle, seen from either side.
  std::optional<float> hitBy(glm::vec3 origin, glm::vec3 way, float limit) const;

 private:
  struct Tree;

  std::vector<glm::vec3> points_;
  std::vector<int> corners_;
  mutable std::unique_ptr<Tree> tree_;  // made for the first ray: most meshes are only there to be seen
};

void describe(Class<Mesh> c);

}  // namespace engine
