/*
 * Fetches the mount and pet tables from ConfigManager by name and answers two questions from them:
 * how a pet skill's name is shown, and whether a mount is an illusion mount. Nothing is kept here;
 * each call asks ConfigManager again.
 */
#include "records/role/mount_evolution_config.h"

#include <algorithm>

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/objects/services.h"
#include "engine/texts/number_text.h"

namespace client {

Json MountEvolutionConfig::getConfig() { return the<ConfigManager>().table("mountEvolution"); }
Json MountEvolutionConfig::getGrowUpConfig() { return the<ConfigManager>().table("petGrowUp"); }
Json MountEvolutionConfig::getSoulConfig() { return the<ConfigManager>().table("petForgeSoul"); }
Json MountEvolutionConfig::getSkillConfig() { return the<ConfigManager>().table("petSkill"); }
Json MountEvolutionConfig::getPetConfig() { return the<ConfigManager>().table("pet"); }

std::string MountEvolutionConfig::getSkillNameByID(const std::string& id) {
  const Json skills = getSkillConfig();
  const int64_t quality = intIn(skills[id]["skillQuality"]);
  // Quality counts from 1 but the list of colours from 0, so quality 3 takes entry 2. The closing
  // "[-]" ends the colour that this entry opens.
  return entryIn(skills["skillColor"], quality - 1).toText() + skills[id]["name"].toText() + "[-]";
}

bool MountEvolutionConfig::isIllusionMount(const std::string& id) {
  const auto number = numberIn<int64_t>(id);
  const Json mounts = getConfig()["illusionMount"];
  // An id that is no number answers false before the list is searched.
  return number && std::ranges::any_of(mounts.items(), [&](const Json& each) { return each.toInteger() == number; });
}

}  // namespace client
