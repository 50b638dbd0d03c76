#include "resources/resource_classes.h"

#include "core/application/game_manager.h"
#include "engine/classes/classes.h"
#include "resources/loading/down_load_image.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"

namespace client {
namespace {

void describeShaders(Class<GameManager> c) {
  c.method<[](GameManager&, const std::string& name) { return ResourceManager::Instance().LoadShader(name); }>(
      "LoadShader");
}

}  // namespace

void addResourceClasses() {
  auto& classes = the<Classes>();
  classes.add<ResourceManager, DownLoadImage, UpdateResourceBackground>();
  classes.extend<GameManager, &describeShaders>();
}

}  // namespace client
