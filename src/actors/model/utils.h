#pragma once
#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/scenes/node.h"

namespace engine {
class Atlas;
class Camera;
class Font;
class Texture;
struct LightMap;
struct Rect;
}  // namespace engine

namespace client {

// Small services around the 3D scene.
struct Utils {
  // ---- the ground. Heights grow toward -y: `offsetY` is how far above the ground a result lies.

  static constexpr uint32_t TerrainLayerValue = 256;  // the mask of the ground's layer
  // Where there is no ground, the position keeps its height.
  static float GetGroundY(glm::vec3 position, float offsetY = 0.03f, float len = 50);
  static glm::vec3 GetGround(glm::vec3 position, float offsetY = 0.03f, float len = 50);
  static void SetGroundPostion(Node* object);
  static std::optional<glm::vec3> GetGroundByScreenPoint(glm::vec2 screenPoint, float len);

  // ---- models

  static std::string GetHangPointPath(const std::string& hangPointField);  // from the table "common"; empty for none
  static void ReSetBodyUIShader(Node& object);      // takes the light of the sky off its materials
  static void ResetShaderChangeHide(Node* object);  // gives it shaders that show it through whatever stands before it
  static void CalcColliderBox(Node* object);        // fits its box collider around the widgets below it
  template <class T>
  static std::vector<T*> CollectChildComponents(const Node& parent) {
    return parent.getBelow<T>(true);
  }

  // ---- cameras

  // Top left, top right, bottom left, bottom right.
  static std::array<glm::vec3, 4> CalcCameraCornersByDistance(const Camera& camera, float distance);
  static Texture& CaptureCamera(Camera& camera, const Rect& rect, float textScale);
  static bool RectIntersectPoint(float left, float top, float width, float height, float pointX, float pointY) {
    return left <= pointX && pointX <= left + width && top <= pointY && pointY <= top + height;
  }

  // ---- scenes and their assets

  static void LoadScene(const std::string& sceneName);
  static bool IsOpenScene(const std::string& sceneName);
  static void AdjustSkybox();  // takes the sky's shader anew by name
  static void DestoryAllLightmapTextures();
  static void DestoryLightmapTextures(const LightMap& entry);
  static void Destory(Atlas* atlas);
  static void Destory(Texture* texture);
  static void Destory(Font* font);
};

}  // namespace client
