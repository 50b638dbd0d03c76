/*
 * Tells the class system which members of the environment's types scripts can use. Platform checks
 * and paths are bound to the C++ functions themselves, so each read asks for the present value.
 * The folders and suffixes of the resource types are copied into new script tables, which need the
 * script manager. RuntimeEnvironment is reached through one shared object, though scripts can also
 * construct their own.
 */
#include "core/environment/environment_classes.h"

#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/values/value.h"

namespace client {

void describe(Class<PlatformUtility> c) {
  // These are static functions bound as properties: scripts read them without a call, and each
  // read looks at the Application's platform again.
  c.constructor<>()
      .classProperty<&PlatformUtility::IsAndroid>("IsAndroid")
      .classProperty<&PlatformUtility::IsIPhone>("IsIPhone")
      .classProperty<&PlatformUtility::IsEditor>("IsEditor")
      .classProperty<&PlatformUtility::IsWindows>("IsWindows");
}

namespace {

using Text = std::string;

// By resource type, as the scripts write it.
template <auto member>
std::shared_ptr<ScriptTable> ofAllTypes() {
  // Each read of the property builds a new table, so what a script changes in it does not reach
  // typeFolders.
  auto table = the<LuaManager>().CreateTable();
  // Without a table from the script manager, the property reads as null.
  if (!table) return nullptr;
  // The key is the type itself, not its name, so scripts look a folder up with a ResourceType
  // constant. Types that have no row in typeFolders are absent.
  for (auto& each : ResourceCommon::typeFolders) table->set(each.type, each.*member);
  return table;
}

}  // namespace

void describe(Class<ResourceCommon> c) {
  // RES_DIR_NAME and AB_FILE_SUFFIX are fields and can differ between objects, while the constants
  // above them are the same for all. A changed RES_DIR_NAME no longer moves AB_PATH once that has
  // been read, since ResourceCommon keeps the built path.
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
      .classMethod<[](const Text& a, const Text& b) {
        // Join takes a span of parts, which scripts can't pass, so there is one overload for two
        // parts and one for three. The braced list lives until Join returns.
        return ResourceCommon::Join({a, b});
      },
                   [](const Text& a, const Text& b, const Text& c) {
                     // "res", "/ui" and "x.png" give "res/ui/x.png", as Join drops the slash at
                     // the start of a later part before adding its own.
                     return ResourceCommon::Join({a, b, c});
                   }>("Join")
      .classMethod<&ResourceCommon::VerifyDirectory>("VerifyDirectory")
      .classMethod<&ResourceCommon::Normalize>("Normalize")
      .classMethod<&ResourceCommon::GetAssetPath>("GetAssetPath")
      .classMethod<&ResourceCommon::GetResType>("GetResType")
      .method<&ResourceCommon::GetInlayFilePath>("GetInlayFilePath")
      .method<&ResourceCommon::GetLocalFilePath>("GetLocalFilePath")
      .classMethod<&ResourceCommon::GetServerFilePath>("GetServerFilePath");
}

void describe(Class<ResourceType> c) {
  // A type's number is its place in resourceTypeNames, so the names must stand in the order of the
  // enum. A name put in the middle would shift the numbers of those after it.
  for (int type = 0; type < int(std::size(resourceTypeNames)); ++type) c.constant(resourceTypeNames[type], type);
  // Types reach the scripts as numbers, so there is nothing to convert: 3 gives 3, and numbers
  // outside the enum pass as well.
  c.classMethod<[](int type) { return type; }>("IntToEnum");
}

void describe(Class<RuntimeEnvironment> c) {
  using Environment = RuntimeEnvironment;
  // Instance returns a pointer to the shared settings, so fields written through it are seen by
  // the C++ code that asks for the same service. An object from the constructor is separate, and
  // changes to it have no such effect.
  c.constructor<>()
      .classProperty<[] { return &the<Environment>(); }>("Instance")
      .field<&Environment::checkVersion>("checkVersion")
      .field<&Environment::loadResFromAssetBundle>("loadResFromAssetBundle")
      .field<&Environment::loadLuaFromAssetBundle>("loadLuaFromAssetBundle")
      .field<&Environment::centerServerUrl>("centerServerUrl")
      .field<&Environment::resServerUrl>("resServerUrl")
      .field<&Environment::isDebug>("isDebug")
      .field<&Environment::isPackageAll>("isPackageAll")
      .field<&Environment::curPlatform>("curPlatform")
      .field<&Environment::platform>("platform")
      .field<&Environment::sdkName>("sdkName")
      .field<&Environment::sdkType>("sdkType")
      .field<&Environment::channel>("channel")
      .field<&Environment::market>("market")
      .field<&Environment::userID>("userID")
      .field<&Environment::serverId>("serverId")
      .field<&Environment::serverName>("serverName")
      .field<&Environment::flag>("flag")
      .field<&Environment::session>("session")
      .field<&Environment::sId>("sId")
      .field<&Environment::payCallback>("payCallback")
      .field<&Environment::phoneModel>("phoneModel")
      .field<&Environment::availMem>("availMem")
      .field<&Environment::assembly>("assembly")
      .field<&Environment::extData>("extData");
}

}  // namespace client
