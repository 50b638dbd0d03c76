/*
 * Registers the guild record for scripts; it has no behaviour of its own, only fields with
 * defaults.
 */
#include "records/role/faction_vo.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<FactionVo> c) {
  // The quoted names are what scripts use, so they must stay when a C++ member is renamed. `name`,
  // `leaderName` and `intro` are optional, which keeps a missing text apart from an empty one.
  c.constructor<>()
      .field<&FactionVo::hasFaction>("hasFaction")
      .field<&FactionVo::index>("index")
      .field<&FactionVo::name>("name")
      .field<&FactionVo::count>("count")
      .field<&FactionVo::rank>("rank")
      .field<&FactionVo::leaderName>("leaderName")
      .field<&FactionVo::lvl>("lvl")
      .field<&FactionVo::currentExp>("currentExp")
      .field<&FactionVo::totalExp>("totalExp")
      .field<&FactionVo::intro>("intro")
      .field<&FactionVo::position>("position")
      .field<&FactionVo::fighting>("fighting")
      .field<&FactionVo::indexShow>("indexShow")
      .field<&FactionVo::isApply>("isApply")
      .field<&FactionVo::leftRecruitTime>("leftRecruitTime")
      .field<&FactionVo::salary>("salary");
}

}  // namespace client
