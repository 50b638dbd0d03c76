#include "core/environment/runtime_environment.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<RuntimeEnvironment> c) {
  using Environment = RuntimeEnvironment;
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
