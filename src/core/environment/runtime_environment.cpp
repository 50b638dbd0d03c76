/*
 * Keeps the launch settings as a list of shared records, of which the last is current. Publishing
 * puts a record at the end, and both C++ code and the scripts' "Instance" then read that one.
 */
#include "core/environment/runtime_environment.h"

#include <stdexcept>
#include <vector>

#include "engine/classes/class.h"

namespace client {
namespace {

// The last one counts. The others stay, as a caller of the scripts may still be reading one.
struct PublishedEnvironments {
  // Starts with one default record, so that back() has something to give before anything is
  // published.
  std::vector<std::shared_ptr<RuntimeEnvironment>> records{std::make_shared<RuntimeEnvironment>()};
};

}  // namespace

void RuntimeEnvironment::publish(std::shared_ptr<RuntimeEnvironment> record) {
  // A null record at the end of the list would be dereferenced by the next reader.
  if (!record) throw std::invalid_argument("the client can't run without its settings");
  auto& records = the<PublishedEnvironments>().records;
  // Publishing a listed record again moves it to the end instead of doubling it: A, B becomes B,
  // A. The parameter holds its own share, so the erasure can't free it.
  std::erase(records, record);
  records.push_back(std::move(record));
}

void describe(Class<RuntimeEnvironment> c) {
  using Environment = RuntimeEnvironment;
  c.constructor<>()
      .classProperty<[] { return &the<Environment>(); }, &Environment::publish>("Instance")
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

template <>
client::RuntimeEnvironment& engine::the<client::RuntimeEnvironment>() {
  // A reference kept from here stays with its record and doesn't follow a later publish.
  return *the<client::PublishedEnvironments>().records.back();
}
