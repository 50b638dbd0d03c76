/*
 * Works out where resources lie and builds the paths and addresses that lead to them. Packages
 * have two stores: the local one below AB_PATH and the installed one below INLAY_AB_PATH.
 * GetAssetBundlePath chooses between them by the list in InlayFiles and then by which file exists.
 * The typeFolders table links types and folders both ways, for GetAssetPath and GetResType. The
 * last part describes the class to scripts, with a Join that accepts separate parts or a list.
 */
#include "core/environment/resource_common.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "core/environment/inlay_files.h"
#include "core/environment/platform_utility.h"
#include "core/environment/runtime_environment.h"
#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/clock.h"
#include "engine/device/client_files.h"
#include "engine/texts/lower_case.h"
#include "engine/values/value.h"

namespace client {
namespace {

// Stands before typeFolders because that copies it while being initialized, and globals of one
// source file are initialized from top to bottom.
const std::vector<std::string> templates{".prefab"};

}  // namespace

// In the order in which a path is compared with them: effects lie below the models.
const std::vector<ResourceCommon::TypeFolder> ResourceCommon::typeFolders{
    {ResourceType::UIFont, "UI/Font", templates},
    {ResourceType::Atlas, "UI/Atlases", {".prefab", ".png", ".mat"}},
    {ResourceType::Texture, "ArtResources/Textures", {".tag", ".jpg", ".png", ".psd"}},
    {ResourceType::Audio, "ArtResources/Audio", {".mp3", ".wav"}},
    {ResourceType::FX, "ArtResources/Prefabs/FX", templates},
    {ResourceType::Scene, "ArtResources/Scene", {".scene"}},
    {ResourceType::Model, "ArtResources/Prefabs", templates},
    {ResourceType::UI, "UI/Prefab", templates},
    {ResourceType::Shader, "ArtResources/Shader", {".shader"}},
    {ResourceType::Custom_Prefab, "Prefab", templates},
};

// The suffix is chosen once, so the Application's platform must be set before an object is made.
// The editor and the desktop build use ".web" too.
ResourceCommon::ResourceCommon()
    : AB_FILE_SUFFIX(PlatformUtility::IsIPhone()    ? ".os"
                     : PlatformUtility::IsAndroid() ? ".ab"
                                                    : ".web") {}

std::string ResourceCommon::persistentDataPath() const {
  auto& application = the<Application>();
  // Outside the editor and the desktop build, mPersistentDataPath replaces the writable folder
  // when it is set. The other two ignore it and go by mDataPath.
  if (!PlatformUtility::IsEditor() && !PlatformUtility::IsWindows()) {
    return mPersistentDataPath.empty() ? application.writableFolder : mPersistentDataPath;
  }
  std::string path = mDataPath.empty() ? application.dataFolder : mDataPath;
  // The desktop build uses the folder that holds the data folder: "/games/client/Data" gives
  // "/games/client".
  if (PlatformUtility::IsWindows()) return std::filesystem::path(path).parent_path().string();
  constexpr std::string_view assets = "Assets", package = "Package";
  // In the editor, "/work/Assets" becomes "/work/Package". Each occurrence is replaced, and the
  // search goes on behind the new text.
  for (size_t at = 0; (at = path.find(assets, at)) != std::string::npos; at += package.size()) {
    path.replace(at, assets.size(), package);
  }
  return path;
}

const std::string& ResourceCommon::AB_PATH() {
  // Built at the first read and then kept, so later changes to mDataPath, mPersistentDataPath or
  // RES_DIR_NAME don't move it.
  if (localRoot_.empty()) localRoot_ = persistentDataPath() + "/" + RES_DIR_NAME;
  return localRoot_;
}

void ResourceCommon::setAB_PATH(std::string path) {
  // Ignored outside the editor. An empty path makes the next AB_PATH call build the usual one
  // again.
  if (PlatformUtility::IsEditor()) localRoot_ = std::move(path);
}

std::string ResourceCommon::INLAY_AB_PATH() const { return the<Application>().packageStore + "/" + RES_DIR_NAME; }

std::string ResourceCommon::DEFAULT_AB_PATH() {
  return PlatformUtility::IsEditor() || PlatformUtility::IsWindows() ? AB_PATH() : INLAY_AB_PATH();
}

std::string ResourceCommon::GetResRootPath(const std::string& path) {
  // The path is looked up exactly as given, so it must be written like the entries of the list,
  // package suffix included.
  return the<InlayFiles>().paths.contains(path) ? INLAY_AB_PATH() : AB_PATH();
}

std::string ResourceCommon::GetAssetBundlePath(const std::string& package) {
  // With the suffix ".ab", both "ui/login" and "ui/login.ab" lead to "ui/login.ab".
  std::string path = package.ends_with(AB_FILE_SUFFIX) ? package : package + AB_FILE_SUFFIX;
  // Without a version check or its list, nothing tells the stores apart, so the default one is
  // used and the file is not looked for.
  if (!the<RuntimeEnvironment>().checkVersion || !the<InlayFiles>().known) return Join({DEFAULT_AB_PATH(), path});
  std::string file = Join({GetResRootPath(path), path});
  const ClientFiles files;
  if (files.exists(file)) return file;
  // What is known of the stores may be wrong: a list was damaged, or a file deleted.
  for (auto& root : {AB_PATH(), INLAY_AB_PATH()}) {
    if (std::string other = Join({root, path}); files.exists(other)) return other;
  }
  // Neither store has the file. The caller gets the place where it was expected, so a returned
  // path does not prove that the file exists.
  return file;
}

std::string ResourceCommon::GetInlayFilePath(const std::string& file) const {
  auto& application = the<Application>();
  // Here the path starts from the data folder, not from packageStore. RES_DIR_NAME is not added on
  // any platform, so the caller includes it where needed.
  if (PlatformUtility::IsIPhone()) return "file://" + application.dataFolder + "/Raw/" + file;
  std::string path = Join({application.packageStore, file});
  return PlatformUtility::IsAndroid() ? path : "file://" + path;
}

std::string ResourceCommon::GetLocalFilePath(const std::string& file) const {
  return "file://" + persistentDataPath() + "/" + file;
}

std::string ResourceCommon::GetServerFilePath(const std::string& file, bool addTicks) {
  std::string url = Join({the<RuntimeEnvironment>().resServerUrl, file});
  // No cache on the way has ever seen this address.
  return addTicks ? url + "?" + std::to_string(the<Clock>().localTicks()) : url;
}

std::string ResourceCommon::Join(std::span<const std::string> parts) {
  std::string joined;
  for (size_t i = 0; i < parts.size(); ++i) {
    std::string part = parts[i];
    // Comes first so that the slash tests below see backslashes as well.
    std::replace(part.begin(), part.end(), '\\', '/');
    if (i > 0) joined += '/';
    // Only later parts lose a slash at the start, so an absolute path stays absolute: "/data/" and
    // "/res" give "/data/res". An empty later part still adds its separator: "a" and "" give "a/".
    if (i > 0 && part.starts_with('/')) {
      part.erase(0, 1);
    } else if (part.ends_with('/')) {
      part.pop_back();
    }
    joined += part;
  }
  return joined;
}

void ResourceCommon::VerifyDirectory(const std::string& path) { ClientFiles().makeFolder(path); }

std::string ResourceCommon::Normalize(const std::string& file) {
  // The result has the form that GetResType expects: lower case with forward slashes.
  std::string path = lowerCase(file);
  std::replace(path.begin(), path.end(), '\\', '/');
  return path;
}

const ResourceCommon::TypeFolder* ResourceCommon::folderOf(ResourceType type) {
  auto found = std::find_if(typeFolders.begin(), typeFolders.end(), [&](auto& each) { return each.type == type; });
  // The pointer leads into the constant table, so it stays valid and the caller doesn't own it.
  // Types without a folder give null, and GetAssetPath then returns the file as it is.
  return found == typeFolders.end() ? nullptr : &*found;
}

std::string ResourceCommon::GetAssetPath(ResourceType type, const std::string& file) {
  const TypeFolder* folder = folderOf(type);
  return folder ? folder->folder + "/" + file : file;
}

ResourceType ResourceCommon::GetResType(std::string_view path) {
  for (const TypeFolder& each : typeFolders) {
    std::string_view rest = path;
    // Only the folder is put in lower case here, so the path must be in lower case already;
    // "UI/Prefab/a.prefab" would match nothing.
    if (!rest.starts_with(lowerCase(each.folder))) continue;
    rest.remove_prefix(each.folder.size());
    // The folder's name must end where the match ends. "artresources/prefabs/fxold/a.prefab"
    // starts like the FX folder but goes on with "old", so the search continues and finds Model.
    if (rest.empty() || rest.starts_with('/')) return each.type;
  }
  // A path below none of the folders is no error; it counts as a WeakAsset.
  return ResourceType::WeakAsset;
}

namespace {

// For the scripts: a table with one value of each resource type.
template <auto member>
std::shared_ptr<ScriptTable> ofAllTypes() {
  auto table = the<LuaManager>().CreateTable();
  if (!table) return nullptr;
  // Keys are the types themselves, and the member pointer picks the folder or the suffixes, so one
  // template serves both properties.
  for (auto& each : ResourceCommon::typeFolders) table->set(each.type, each.*member);
  return table;
}

// A list of parts, or as many as a call can have.
std::string joinParts(Value::List given) {
  while (!given.empty() && given.back().isNone()) given.pop_back();
  // A single argument that isn't text is read as the list of parts. The none values at the end are
  // gone by now, so a list passed alone is recognized however many parameters the call has.
  if (given.size() == 1 && !given[0].toText()) given = given[0].as<Value::List>();
  std::vector<std::string> parts;
  for (const Value& part : given) {
    // Only none values after the last argument are dropped. One between two parts, or anywhere in
    // a list, throws instead of giving a path with a part left out.
    if (part.isNone()) throw std::invalid_argument("a part of the path is missing");
    parts.push_back(part.as<std::string>());
  }
  return ResourceCommon::Join(parts);
}
// Turns a row of indexes into a function with that many Value parameters, because a bound function
// needs a fixed signature.
template <class Places>
struct ScriptJoin;
template <size_t... Place>
struct ScriptJoin<std::index_sequence<Place...>> {
  // The decltype is Value whatever Place is, so three indexes give call(Value, Value, Value). The
  // parameters that a script leaves out arrive as none, and joinParts removes them.
  static std::string call(decltype(void(Place), Value())... parts) { return joinParts({std::move(parts)...}); }
};

}  // namespace

void describe(Class<ResourceCommon> c) {
  // GetAssetBundlePath and GetResRootPath are not in this list; scripts reach the latter through
  // GameManager.
  c.constant("EDITOR_RES_DIR_NAME", ResourceCommon::EDITOR_RES_DIR_NAME)
      .constant("VERSION_FILE_NAME", ResourceCommon::VERSION_FILE_NAME)
      .constant("SPLASH_VERSION_FILE_NAME", ResourceCommon::SPLASH_VERSION_FILE_NAME)
      .constant("CODE_VERSION_FILE_NAME", ResourceCommon::CODE_VERSION_FILE_NAME)
      .constant("GAME_PACK_NAME", ResourceCommon::GAME_PACK_NAME)
      .constant("GAME_SPLASH_PACK_NAME", ResourceCommon::GAME_SPLASH_PACK_NAME)
      .constant("BUNDLE_MANIFEST", ResourceCommon::BUNDLE_MANIFEST)
      .field<&ResourceCommon::RES_DIR_NAME>("RES_DIR_NAME")
      .field<&ResourceCommon::AB_FILE_SUFFIX>("AB_FILE_SUFFIX")
      .field<&ResourceCommon::mPersistentDataPath>("mPersistentDataPath")
      .field<&ResourceCommon::mDataPath>("mDataPath")
      .property<&ResourceCommon::persistentDataPath>("persistentDataPath")
      .property<&ResourceCommon::DEFAULT_AB_PATH>("DEFAULT_AB_PATH")
      .property<&ResourceCommon::INLAY_AB_PATH>("INLAY_AB_PATH")
      .property<&ResourceCommon::AB_PATH, &ResourceCommon::setAB_PATH>("AB_PATH")
      .classProperty<&ofAllTypes<&ResourceCommon::TypeFolder::folder>>("mResourceRootPath")
      .classProperty<&ofAllTypes<&ResourceCommon::TypeFolder::sourceSuffixes>>("mLocalAssetSuffix")
      .classMethod<&ScriptJoin<std::make_index_sequence<ClassInfo::mostParameters>>::call>("Join")
      .classMethod<&ResourceCommon::VerifyDirectory>("VerifyDirectory")
      .classMethod<&ResourceCommon::Normalize>("Normalize")
      .classMethod<&ResourceCommon::GetAssetPath>("GetAssetPath")
      .classMethod<&ResourceCommon::GetResType>("GetResType")
      .method<&ResourceCommon::GetInlayFilePath>("GetInlayFilePath")
      .method<&ResourceCommon::GetLocalFilePath>("GetLocalFilePath")
      .classMethod<&ResourceCommon::GetServerFilePath>("GetServerFilePath");
}

}  // namespace client
