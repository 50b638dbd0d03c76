#pragma once
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/environment/resource_type.h"
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

// Where the client's files lie. One folder, the resource root, stands in three places: in the package store that was
// installed with the client, in the local store that updates fill, and on the resource server.
class ResourceCommon : public OneOfAKind {
 public:
  static constexpr const char* EDITOR_RES_DIR_NAME = "Resroot";
  static constexpr const char* VERSION_FILE_NAME = "VERSION";
  static constexpr const char* SPLASH_VERSION_FILE_NAME = "SPLASH_VERSION";
  static constexpr const char* CODE_VERSION_FILE_NAME = "CODE_VERSION";
  static constexpr const char* GAME_PACK_NAME = "game_pack";
  static constexpr const char* GAME_SPLASH_PACK_NAME = "game_splash_pack";
  static constexpr const char* BUNDLE_MANIFEST = "manifest/bundlemanifest";

  ResourceCommon();

  std::string RES_DIR_NAME = "vhResources";
  std::string AB_FILE_SUFFIX;       // of asset packages
  std::string mPersistentDataPath;  // the engine's folders, here and in `mDataPath`, until somebody sets others
  std::string mDataPath;

  std::string persistentDataPath() const;  // the writable root
  const std::string& AB_PATH();       // the resource root in the local store; stays what it was when first asked for
  void setAB_PATH(std::string path);  // in the editor only
  std::string INLAY_AB_PATH() const;  // the resource root in the package store
  std::string DEFAULT_AB_PATH();
  // Whichever of these two resource roots has the newest copy of a file.
  std::string GetResRootPath(const std::string& path);

  // The file of an asset package, given its path below the resource root, with or without the suffix.
  std::string GetAssetBundlePath(const std::string& package);

  // URLs of files in the package store, in the writable root and below the server's resource root.
  std::string GetInlayFilePath(const std::string& file) const;
  std::string GetLocalFilePath(const std::string& file) const;
  static std::string GetServerFilePath(const std::string& file, bool addTicks);

  // With "/" between the parts. A part loses one "/": that at its start or else that at its end; the first part keeps
  // the one at its start.
  static std::string Join(std::span<const std::string> parts);
  static std::string Join(std::initializer_list<std::string> parts) { return Join(std::span(parts)); }
  static void VerifyDirectory(const std::string& path);  // creates the folders of the path that are missing
  static std::string Normalize(const std::string& file);

  // A type's folder below the resource root, and the suffixes of the files that its resources are made from.
  struct TypeFolder {
    ResourceType type;
    std::string folder;
    std::vector<std::string> sourceSuffixes;
  };
  static const std::vector<TypeFolder> typeFolders;
  static const TypeFolder* folderOf(ResourceType type);  // null for a type without a folder
  static std::string GetAssetPath(ResourceType type, const std::string& file);
  static ResourceType GetResType(std::string_view path);  // the path in lower case

 private:
  std::string localRoot_;
};

void describe(Class<ResourceCommon> c);

}  // namespace client
