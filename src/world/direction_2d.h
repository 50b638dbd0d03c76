#pragma once
#include <glm/gtc/quaternion.hpp>

namespace client {

// Fixed rotations in a world that stands on its head. They are not of length 1: normalize one to turn a node by it.
struct Direction2D {
  // w, then x, y and z
  static constexpr glm::quat ZERO{0, 0, 0, 0};
  static constexpr glm::quat BACK{0, 1, 0, 0};
  static constexpr glm::quat RIGHT_UP{0, 0.9f, 0, 0.4f};
  static constexpr glm::quat RIGHT{0, 0.7f, 0, 0.7f};
  static constexpr glm::quat RIGHT_DOWN{0, 0.4f, 0, 0.9f};
  static constexpr glm::quat FRONT{0, 0, 0, 1};
  static constexpr glm::quat LEFT_DOWN{0, 0.4f, 0, -0.9f};
  static constexpr glm::quat LEFT{0, 0.7f, 0, -0.7f};
  static constexpr glm::quat LEFT_UP{0, 0.9f, 0, -0.4f};
  static constexpr glm::quat TITLE_RATATION{-0.3f, 0.9f, 0, 0};  // of name plates

  // The rotation of a model around the vertical axis. A model that looks in the direction d has a yaw of -d.
  static glm::quat facing(float yaw) {
    return glm::angleAxis(glm::radians(yaw), glm::vec3(0, 1, 0)) * glm::normalize(RIGHT);
  }

  // The degrees of the eight numbered directions.
  static constexpr int towards(int index) { return index == 8 ? -135 : index >= 1 && index < 8 ? (index - 3) * 45 : 0; }
};

}  // namespace client
