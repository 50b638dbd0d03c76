#pragma once
#include <array>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

namespace engine {
class Camera;
}

namespace client {

// The space that a camera saw at the last `CalcZFrustumPanel`, as five planes: there is no near one. Before the first
// call it holds everything.
class CameraZFrustum {
 public:
  void CalcZFrustumPanel(const Camera& camera);

  bool IsZFrustumInSphere(glm::vec3 center, float radius) const {  // true also for a sphere that only touches
    for (const Plane& plane : planes_) {
      if (glm::dot(plane.normal, center) + plane.distance > radius) return false;
    }
    return true;
  }

 private:
  struct Plane {
    static Plane through(glm::vec3 a, glm::vec3 b, glm::vec3 c);
    glm::vec3 normal{0};  // outward
    float distance = 0;
  };
  std::array<Plane, 5> planes_;
};

}  // namespace client
