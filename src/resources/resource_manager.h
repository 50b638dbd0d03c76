#pragma once
#include <string>

#include "core/scripts/lua_loader.h"
#include "engine/callbacks.h"
#include "engine/scenes/component.h"
#include "resources/packages/resource_manager_ab.h"

namespace client {

// Calls its listeners when all packages have been closed and a new manager begins.
struct ResourceRestart {
  Callbacks<> after;
};

// The one place through which the client loads assets and gives them back, by type and by their path below the type's
// folder, in any case and without a suffix. What has been loaded stays until it is given back as often.
class ResourceManager : public Component {
 public:
  static ResourceManager& Instance();

  using LoadCallback = ResourceManagerAB::Callback;
  using Errorback = ResourceManagerAB::Errorback;
  // Exactly one of the two callbacks is called, in a later frame, with the path below the resource root in lower case.
  void Load(const std::string& path, ResourceType type, LoadCallback callback, Errorback errorback);
  Asset* LoadSync(const std::string& path, ResourceType type);
  static bool hasFile(const std::string& path, ResourceType type);  // false while its package is still to be fetched
  Shader* LoadShader(const std::string& name) { return resourceManager.LoadShader(name); }

  // `time`: how long the package stays when nobody else holds it. In milliseconds; 0 for its configured life, -1 for
  // not at all.
  void Unload(const std::string& path, ResourceType type, int32_t time = 0);
  void Unload(const std::string& mappedPath);  // with the path that callbacks get
  void UnloadImmediate(const std::string& path, ResourceType type) { Unload(path, type, -1); }
  void UnloadUnusedAssets();
  void Destroy();

  static std::string GetAssetPathByType(const std::string& path, ResourceType type);

  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

  ResourceManagerAB resourceManager;

 private:
  LuaLoader::Package openScripts(const std::string& package);
  static Routine sweep();
  Ref<RunningRoutine> sweeping_;
  bool closed_ = false;  // for good
};

void describe(Class<ResourceManager> c);

}  // namespace client
