/*
 * Describes the environment's types to the class system, so that scripts can use them by name.
 * Each describe overload lists one type: constants and class members belong to the type itself,
 * while fields, properties and methods need an object. The tables of folders and suffixes are made
 * from ResourceCommon::typeFolders, and the runtime settings are shared through one instance.
 */
#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/class.h"

namespace client {
namespace {

// By the name of the type.
template <auto member>
Table byType() {
  Table table;
  // The type's number is the index into enumNames, so the keys are names such as "UIFont". The
  // member pointer lets one template serve both the folders and the suffixes. Types without a row
  // in typeFolders, such as WeakAsset, get no entry.
  for (auto& folder : ResourceCommon::typeFolders) table[enumNames<ResourceType>()[int(folder.type)]] = folder.*member;
  return table;
}

// Join takes a span, which owns nothing; the vector here holds the parts while Join reads them.
std::string join(const std::vector<std::string>& parts) { return ResourceCommon::Join(parts); }

}  // namespace

void describe(Class<ResourceType> c) {
  auto& names = enumNames<ResourceType>();
  // Each constant's value is its place in enumNames, the same numbering that byType relies on. The
  // temporary string ends the name with a zero and lives until the statement is done.
  for (size_t i = 0; i < names.size(); ++i) c.constant(std::string(names[i]).c_str(), int32_t(i));
  // Enum values are plain numbers to scripts, so this returns its argument, without a check that
  // such a type exists.
  c.classMethod<[](int32_t number) { return number; }>("IntToEnum");
}

void describe(Class<PlatformUtility> c) {
  c.classProperty<&PlatformUtility::IsAndroid>("IsAndroid")
      .classProperty<&PlatformUtility::IsIPhone>("IsIPhone")
      .classProperty<&PlatformUtility::IsEditor>("IsEditor")
      .classProperty<&PlatformUtility::IsWindows>("IsWindows");
}

void describe(Class<ResourceCommon> c) {
  using Paths = ResourceCommon;
  // Properties are worked out by a call at each read, unlike fields. AB_PATH alone has a setter
  // here, and that setter takes effect only in the editor.
  c.constant("EDITOR_RES_DIR_NAME", Paths::EDITOR_RES_DIR_NAME)
      .constant("VERSION_FILE_NAME", Paths::VERSION_FILE_NAME)
      .constant("SPLASH_VERSION_FILE_NAME", Paths::SPLASH_VERSION_FILE_NAME)
      .constant("CODE_VERSION_FILE_NAME", Paths::CODE_VERSION_FILE_NAME)
      .constant("GAME_PACK_NAME", Paths::GAME_PACK_NAME)
      .constant("GAME_SPLASH_PACK_NAME", Paths::GAME_SPLASH_PACK_NAME)
      .constant("BUNDLE_MANIFEST", Paths::BUNDLE_MANIFEST)
      .field<&Paths::RES_DIR_NAME>("RES_DIR_NAME")
      .field<&Paths::AB_FILE_SUFFIX>("AB_FILE_SUFFIX")
      .field<&Paths::mPersistentDataPath>("mPersistentDataPath")
      .field<&Paths::mDataPath>("mDataPath")
      .classProperty<&byType<&Paths::TypeFolder::sourceSuffixes>>("mLocalAssetSuffix")
      .classProperty<&byType<&Paths::TypeFolder::folder>>("mResourceRootPath")
      .property<&Paths::persistentDataPath>("persistentDataPath")
      .property<&Paths::AB_PATH, &Paths::setAB_PATH>("AB_PATH")
      .property<&Paths::INLAY_AB_PATH>("INLAY_AB_PATH")
      .property<&Paths::DEFAULT_AB_PATH>("DEFAULT_AB_PATH")
      .method<&Paths::GetInlayFilePath>("GetInlayFilePath")
      .method<&Paths::GetLocalFilePath>("GetLocalFilePath")
      .classMethod<&Paths::GetServerFilePath>("GetServerFilePath")
      .classMethod<&join>("Join")
      .classMethod<&Paths::VerifyDirectory>("VerifyDirectory")
      .classMethod<&Paths::Normalize>("Normalize")
      .classMethod<&Paths::GetAssetPath>("GetAssetPath")
      .classMethod<&Paths::GetResType>("GetResType");
}

void describe(Class<RuntimeEnvironment> c) {
  using Settings = RuntimeEnvironment;
  // Instance names its return type as a reference because a lambda would otherwise return a copy,
  // and what scripts write to it would be lost. With the reference, a script that sets
  // checkVersion or resServerUrl changes what ResourceCommon reads.
  c.constructor<>()
      .classProperty<[]() -> Settings& { return the<Settings>(); }>("Instance")
      .field<&Settings::checkVersion>("checkVersion")
      .field<&Settings::loadResFromAssetBundle>("loadResFromAssetBundle")
      .field<&Settings::loadLuaFromAssetBundle>("loadLuaFromAssetBundle")
      .field<&Settings::centerServerUrl>("centerServerUrl")
      .field<&Settings::resServerUrl>("resServerUrl")
      .field<&Settings::isDebug>("isDebug")
      .field<&Settings::isPackageAll>("isPackageAll")
      .field<&Settings::curPlatform>("curPlatform")
      .field<&Settings::platform>("platform")
      .field<&Settings::sdkName>("sdkName")
      .field<&Settings::sdkType>("sdkType")
      .field<&Settings::channel>("channel")
      .field<&Settings::market>("market")
      .field<&Settings::userID>("userID")
      .field<&Settings::serverId>("serverId")
      .field<&Settings::serverName>("serverName")
      .field<&Settings::flag>("flag")
      .field<&Settings::session>("session")
      .field<&Settings::sId>("sId")
      .field<&Settings::payCallback>("payCallback")
      .field<&Settings::phoneModel>("phoneModel")
      .field<&Settings::availMem>("availMem")
      .field<&Settings::assembly>("assembly")
      .field<&Settings::extData>("extData");
}

}  // namespace client
