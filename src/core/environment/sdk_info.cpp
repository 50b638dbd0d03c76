#include "core/environment/sdk_info.h"

#include "core/environment/runtime_environment.h"
#include "engine/split.h"
#include "engine/value.h"

namespace client {

void SDKInfo::SetPhoneInfo(const std::string& phoneInfo) {
  std::vector<std::string> fields = split(phoneInfo, '~');
  fields.resize(5);
  auto& environment = the<RuntimeEnvironment>();
  environment.phoneModel = fields[0];
  SystemVersion = fields[1];
  MACAddress = fields[2];
  environment.availMem = Value(fields[3]).to<int32_t>().value_or(0);
  IMEI = fields[4];
  TotalMemory = the<Application>().systemMemory;
}

}  // namespace client
