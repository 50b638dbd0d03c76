#include "actors/model/utils.h"

#include <algorithm>

#include "core/tables/config_manager.h"
#include "core/tables/json_util.h"
#include "engine/assets/font.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/space/bounds.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/space/physics.h"
#include "engine/space/renderer.h"
#include "engine/stage/graphics.h"
#include "engine/stage/loaded_scenes.h"
#include "engine/to_int.h"
#include "engine/ui/widgets/widget.h"
#include "resources/resource_manager.h"
#include "world/camera/camera_rig.h"

namespace client {
namespace {

template <class Change>
void changeMaterialsBelow(const Node& object, Change change) {
  for (Renderer* renderer : object.getBelow<Renderer>(true)) {
    for (auto& material : renderer->materials()) {
      if (material) change(*material);
    }
  }
}

}  // namespace

// ---- the ground

float Utils::GetGroundY(glm::vec3 position, float offsetY, float len) {
  const auto hit = the<Physics>().nearest({{position.x, -20, position.z}, {0, 1, 0}}, len, TerrainLayerValue);
  return hit ? hit->point.y - offsetY : position.y;
}

glm::vec3 Utils::GetGround(glm::vec3 position, float offsetY, float len) {
  return {position.x, GetGroundY(position, offsetY, len), position.z};
}

void Utils::SetGroundPostion(Node* object) {
  if (object) object->setWorldPosition(GetGround(object->worldPosition()));
}

std::optional<glm::vec3> Utils::GetGroundByScreenPoint(glm::vec2 screenPoint, float len) {
  const Camera* camera = the<CameraRig>().camera();
  const auto hit =
      camera ? the<Physics>().nearest(camera->rayThrough(screenPoint), len, TerrainLayerValue) : std::nullopt;
  return hit ? std::optional(hit->point) : std::nullopt;
}

// ---- models

std::string Utils::GetHangPointPath(const std::string& hangPointField) {
  std::string path;
  if (hangPointField.empty()) return path;
  guarded("A hang point of the table \"common\"",
          [&] { path = JsonUtil::getString(the<ConfigManager>().table("common"), hangPointField).value_or(""); });
  return path;
}

void Utils::ReSetBodyUIShader(Node& object) {
  changeMaterialsBelow(object, [](Material& material) { material.set("_DLSky", -1.0f); });
}

void Utils::ResetShaderChangeHide(Node* object) {
  if (!object) return;
  changeMaterialsBelow(*object, [](Material& material) {
    if (!material.shader) return;
    if (Shader* shader = ResourceManager::Instance().LoadShader(material.shader->name + "_Hide"))
      material.shader = shader;
  });
}

void Utils::CalcColliderBox(Node* object) {
  auto* box = object ? object->get<BoxCollider>() : nullptr;
  if (!box) return;
  Bounds bounds;
  for (const Widget* widget : object->getBelow<Widget>(true)) {
    for (glm::vec3 corner : widget->worldCorners()) bounds.add(object->toLocal(corner));
  }
  box->center = bounds.center();
  box->size = {glm::vec2(bounds.size()), 0};
}

// ---- cameras

std::array<glm::vec3, 4> Utils::CalcCameraCornersByDistance(const Camera& camera, float distance) {
  auto corner = [&](float x, float y) { return camera.viewportToWorld({x, y, distance}); };
  return {corner(0, 1), corner(1, 1), corner(0, 0), corner(1, 0)};
}

Texture& Utils::CaptureCamera(Camera& camera, const Rect& rect, float textScale) {
  auto pixels = [&](float length) { return std::clamp(toInt(length * textScale), 1, 8192); };
  auto& graphics = the<Graphics>();
  const Rect viewport = std::exchange(camera.viewport, {0, 0, 1, 1});
  RenderTexture target(pixels(rect.width), pixels(rect.height), 16);
  camera.target = &target;
  graphics.render(camera);
  graphics.activeTarget = &target;

  Texture& picture = *the<Assets>().keep(std::make_unique<Texture>());
  picture.width = target.width;
  picture.height = target.height;
  picture.wrap = Texture::Wrap::clamp;
  picture.filter = Texture::Filter::trilinear;
  graphics.readPixels(rect, picture);

  camera.target = nullptr;
  camera.viewport = viewport;
  graphics.activeTarget = nullptr;
  return picture;
}

// ---- scenes and their assets

void Utils::LoadScene(const std::string& sceneName) { the<LoadedScenes>().loadAlone(sceneName); }

bool Utils::IsOpenScene(const std::string& sceneName) {
  const auto names = the<LoadedScenes>().names();
  return std::find(names.begin(), names.end(), sceneName) != names.end();
}

void Utils::AdjustSkybox() {
  Material* sky = the<RenderSettings>().skybox.get();
  if (!sky || !sky->shader) return;
  if (Shader* shader = the<Assets>().shader(sky->shader->name)) sky->shader = shader;
}

void Utils::DestoryAllLightmapTextures() {
  for (const LightMap& entry : std::exchange(the<RenderSettings>().lightMaps, {})) DestoryLightmapTextures(entry);
}

void Utils::DestoryLightmapTextures(const LightMap& entry) {
  Destory(entry.color.get());
  Destory(entry.direction.get());
}

void Utils::Destory(Texture* texture) {
  if (texture) the<Assets>().end(*texture);
}

void Utils::Destory(Atlas* atlas) {
  if (!atlas) return;
  Destory(atlas->texture.get());
  the<Assets>().end(*atlas);
}

void Utils::Destory(Font* font) {
  if (font) the<Assets>().end(*font);
}

}  // namespace client
