#include "world/scenes/ground_image.h"

#include "actors/own/role_player.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/scenes/node.h"
#include "engine/space/renderer.h"
#include "engine/stage/flat_shapes.h"
#include "paths/map_config.h"
#include "resources/resource_manager.h"

namespace client {

void GroundImage::show(const std::string& path) {
  if (texture_.isFor(path)) return;
  texture_.load(path, ResourceType::Texture, Callback<void(Texture&)>::to<&GroundImage::onLoadGroundImgComplete>(this));
}

void GroundImage::stopWaiting() {
  if (texture_.waiting()) texture_.drop();
}

void GroundImage::remove() {
  texture_.drop();
  if (!quad_.given()) return;
  FrameTimerManager::frames().remove(Tick::to<&GroundImage::onChangeGroundImgMeshPos>(this));
  if (const Ref<Node> quad = std::exchange(quad_, nullptr)) quad->destroy();
}

void GroundImage::onLoadGroundImgComplete(Texture& texture) {
  if (!quad_) {
    quad_ = &makeQuad("groundImgMesh");
    quad_->layer = 2;  // which rays ignore
    quad_->setAngles({-90, 0, 0});
  }
  const auto& map = the<MapConfig>();
  quad_->setScale({map.width, map.height, 1});
  quad_->setPosition({map.width / 2, 0, map.height / 2});

  auto material = std::make_shared<Material>(ResourceManager::Instance().LoadShader("qe/TransparentCullBack"));
  texture.wrap = Texture::Wrap::clamp;
  material->set(Material::mainTexture, Ref<Texture>(&texture));
  if (auto* renderer = quad_->get<Renderer>()) renderer->setMaterial(std::move(material));
  FrameTimerManager::frames().add(1, 0, Tick::to<&GroundImage::onChangeGroundImgMeshPos>(this));
}

void GroundImage::onChangeGroundImgMeshPos() {
  const RolePlayer* player = the<GlobalVar>().player.get();
  if (!quad_ || !player || !player->avatar()) return;
  const glm::vec3 place = quad_->position();
  quad_->setPosition({place.x, player->avatar()->position().y + 0.03f, place.z});
}

}  // namespace client
