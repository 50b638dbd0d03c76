/*
 * Declares how the environment's types are described to scripts, with one describe overload for
 * each type, chosen by its Class argument.
 */
#pragma once
#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "core/environment/resource_type.h"
#include "core/environment/runtime_environment.h"

namespace client {

void describe(Class<PlatformUtility> c);
void describe(Class<ResourceCommon> c);
void describe(Class<ResourceType> c);
void describe(Class<RuntimeEnvironment> c);

}  // namespace client
