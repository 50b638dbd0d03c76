/*
 * Matches the SDK name from the launch settings to a known type, then builds the package name from
 * that type and the market.
 */
#include "core/environment/sdk_platform.h"

#include "core/environment/runtime_environment.h"
#include "engine/log.h"
#include "engine/texts/lower_case.h"
#include "engine/values/enum_names.h"

namespace client {

void SDKPlatform::Init() {
  const std::string& name = the<RuntimeEnvironment>().sdkName;
  auto known = enumNamed<SDKPlatformType>(lowerCase(name));
  if (!known) logError("There is no SDK \"{}\": the client runs without one", name);
  CUR_PLATFORM = known.value_or(SDKPlatformType::nosdk);
}

std::string SDKPlatform::GetPackageName() const {
  int market = the<RuntimeEnvironment>().market;
  if (CUR_PLATFORM == SDKPlatformType::tolvan) return std::to_string(market);
  std::string name(enumName(CUR_PLATFORM));
  // With sorvik, market 3 gives "sorvik_3" and market 0 just "sorvik"; tolvan gives the bare
  // number above.
  return market == 0 ? name : name + "_" + std::to_string(market);
}

}  // namespace client
