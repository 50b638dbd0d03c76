#pragma once
#include <string>

#include "engine/values/json.h"

namespace client {

// The tables of mounts and pets: maps, or null.
struct MountEvolutionConfig {
  static Json getConfig();
  static Json getGrowUpConfig();
  static Json getSoulConfig();
  static Json getSkillConfig();
  static Json getPetConfig();

  static std::string getSkillNameByID(const std::string& id);  // of a pet's skill, in the colour of its quality
  static bool isIllusionMount(const std::string& id);
};

}  // namespace client
