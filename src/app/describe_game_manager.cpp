/*
 * Presents the game manager to scripts as one class, though part of the work is done elsewhere:
 * entering and leaving go to WorldEntry, root paths to ResourceCommon and shaders to
 * ResourceManager. The lambdas for these take the manager as first parameter and ignore it, which
 * lets scripts call them like its own methods.
 */
#include "app/world_entry.h"
#include "core/application/game_manager.h"
#include "core/environment/resource_common.h"
#include "engine/classes/class.h"
#include "engine/values/value.h"
#include "resources/resource_manager.h"

namespace client {

void describe(Class<GameManager> c) {
  c.base<Component>()
      .classProperty<&GameManager::Instance>("Instance")
      .field<&GameManager::checkOrientation>("checkOrientation")
      .method<&GameManager::Init>("Init")
      .method<[](GameManager&) { the<WorldEntry>().EnterScene(); }>("EnterScene")
      .method<[](GameManager&) { the<WorldEntry>().ExitScene(); }>("ExitScene")
      .method<&GameManager::Reload>("Reload")
      .method<&GameManager::CreateTable>("CreateTable")
      .method<[](GameManager&, const std::string& path) { return the<ResourceCommon>().GetResRootPath(path); }>(
          "GetResRootPath")
      .method<[](GameManager&, const std::string& name) { return ResourceManager::Instance().LoadShader(name); }>(
          "LoadShader");
}

}  // namespace client
