#pragma once
#include <array>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>
#include <vector>

namespace engine {
class Camera;
}

namespace client {

// The space that a camera sees, as five planes: there is no near one. Without a camera it holds everything.
class CameraZFrustum {
 public:
  // To be called before each question, for many move, turn and zoom the camera: the player, skills, tweens and scripts.
  // While it stays as it was, this costs little.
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
  std::vector<glm::vec3> view_, presentView_;  // all on which the planes depend; the second is only kept for its memory
};

}  // namespace client
