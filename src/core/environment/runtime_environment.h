#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/objects/object.h"
#include "engine/objects/services.h"
#include "engine/values/nil_until_set.h"
#include "engine/values/value.h"

namespace engine {
template <class T>
class Class;
}

namespace client {

// The launch settings: some come with the installation, others from the phone host and the scripts.
struct RuntimeEnvironment : Shared {
  bool checkVersion = false;            // compare versions with the resource server, and use what was downloaded
  bool loadResFromAssetBundle = false;  // in the editor
  bool loadLuaFromAssetBundle = false;
  NilUntilSet<std::string> centerServerUrl;
  NilUntilSet<std::string> resServerUrl;
  bool isDebug = true;
  bool isPackageAll = false;  // the installation carries all packages

  int32_t curPlatform = 0;
  std::string platform = "test";
  std::string sdkName = "nosdk";  // in lower case
  int32_t sdkType = 0;
  std::string channel = "3d";  // through which the game is sold
  int32_t market = -1;

  std::string userID;
  int32_t serverId = 0;
  std::string serverName;
  std::string flag = "test";  // of the chosen server
  std::string session = "hi";
  std::string sId;
  NilUntilSet<std::string> payCallback;

  NilUntilSet<std::string> phoneModel;
  int32_t availMem = 0;

  Value assembly, extData;  // set by the scripts

  // Makes a record the one that `the<RuntimeEnvironment>()` gives from now on.
  static void publish(std::shared_ptr<RuntimeEnvironment> record);
};

void describe(Class<RuntimeEnvironment> c);

}  // namespace client

template <>
client::RuntimeEnvironment& engine::the<client::RuntimeEnvironment>();
