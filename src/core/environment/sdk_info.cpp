/*
 * Splits the phone host's text into fields, for this object and the launch settings.
 */
#include "core/environment/sdk_info.h"

#include "core/environment/runtime_environment.h"
#include "engine/texts/number_text.h"
#include "engine/texts/split.h"

namespace client {

void SDKInfo::SetPhoneInfo(const std::string& phoneInfo) {
  std::vector<std::string> fields = split(phoneInfo, '~');
  // Makes all five indexes valid: fields left out at the end read as empty.
  fields.resize(5);
  auto& environment = the<RuntimeEnvironment>();
  environment.phoneModel = fields[0];
  SystemVersion = fields[1];
  MACAddress = fields[2];
  environment.availMem = numberIn<int32_t>(fields[3]).value_or(0);
  IMEI = fields[4];
  TotalMemory = the<Application>().systemMemory;
}

}  // namespace client
