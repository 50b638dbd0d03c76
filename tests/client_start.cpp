#include "tests/client_start.h"

#include <utility>

#include "app/commands.h"
#include "app/script_classes.h"
#include "core/scripts/lua_binder.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/files/files.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"

namespace client {

void listAllScriptClasses() {
  listScriptClasses();
  auto& binder = the<LuaBinder>();
  for (auto& binding : std::exchange(binder.deferred, {})) binder.immediate.push_back(binding);
}

void installGame(const GameFiles& files, const TemporaryFolder& folder) {
  for (const auto& [path, bytes] : files) writeFile(folder / ("content/" + path), bytes);
  packContent(folder / "content", folder / "vhResources");
  the<Application>().packageStore = folder.path();
  the<PhoneHost>().answer = [](auto&...) { return true; };
  listCommands();
  ResourceManager::Instance();
}

Camera& addCameraRig() {
  Node& pivot = the<Scenes>().make("camRoot").addChild("camRoot2");
  pivot.setPosition({0, -7, 7.789f});
  pivot.setAngles({320, 180, 180});
  auto& camera = pivot.addChild("Main Camera").add<Camera>();
  camera.isMain = true;
  return camera;
}

}  // namespace client
