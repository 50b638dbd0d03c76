#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/space/ray.h"
#include "engine/space/rect.h"

namespace engine {

class RenderTexture;

// What a camera wipes away before it draws: only depths, or also the picture, with black or with the sky.
enum class CameraClears { depth, color, skybox, nothing };

// An eye that looks along the z axis of its node and fills the screen. The z of a screen or viewport point is its
// distance from the eye. Screen points are pixels from the lower left corner, viewport points run from 0 to 1.
class Camera : public Component {
 public:
  bool orthographic = false;
  float orthographicSize = 5;  // half of the height that it sees
  float fieldOfView = 60;      // vertical, in degrees
  float nearClip = 0.3f;
  float farClip = 1000;
  float depth = 0;  // higher ones are drawn later
  CameraClears clears = CameraClears::color;
  uint32_t cullingMask = ~0u;  // the layers that it sees, as bits
  bool isMain = false;
  Rect viewport{0, 0, 1, 1};  // the part of the screen that it draws into; points and rays refer to the whole screen
  Ref<RenderTexture> target;  // null: it draws on the screen

  static std::vector<Camera*> all();  // those that are switched on, in the order of their creation
  static Camera* main();              // the first of these that `isMain`

  glm::vec3 viewportToWorld(glm::vec3 point) const;
  glm::vec3 worldToViewport(glm::vec3 point) const;
  glm::vec3 screenToWorld(glm::vec3 point) const;
  glm::vec3 worldToScreen(glm::vec3 point) const;
  Ray rayThrough(glm::vec2 screenPoint) const;  // from the near clip distance on

  static float aspect();  // width of the screen over its height

  void onEnable() override;
  void onDisable() override;

 private:
  glm::vec2 halfExtent(float distance) const;  // half the width and height of what it sees at this distance

  static inline uint64_t made_ = 0;
  uint64_t serial_ = made_++;
};

void describe(Class<Camera> c);

}  // namespace engine
