#include "resources/url_manager.h"

#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"

namespace client {

std::string UrlManager::ModelPath(const std::string& name, const std::string& type) {
  return GetRealResourcesRootPath(type + "/" + name + ".ab");
}

std::string UrlManager::GetAudioPath(const std::string& id) {
  return GetRealResourcesRootPath("artresources/audio/" + id + ".ab");
}

std::string UrlManager::GetRealResourcesRootPath(const std::string& file) {
  auto& common = the<ResourceCommon>();
  std::string path = common.GetAssetBundlePath(file);
  bool isInstalled = path.starts_with(common.INLAY_AB_PATH() + "/");
  if (!PlatformUtility::IsAndroid() || !isInstalled) return "file://" + path;
  // There what was installed is one archive.
  return ResourceCommon::Join({"jar:file://" + the<Application>().dataFolder + "!/assets", common.RES_DIR_NAME, file});
}

}  // namespace client
