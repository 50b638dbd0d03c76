/*
 * Answers whether somebody belongs to the player's team, and registers the team and its members
 * for scripts, which can build both and fill the lists.
 */
#include "records/role/team_vo.h"

#include <algorithm>

#include "engine/classes/class.h"

namespace client {

bool TeamVo::IsInTeam(int64_t id) const {
  // hasTeam is tested first, so members left in the list after a team has ended don't count.
  // Scripts can leave gaps in the list, hence the null test. Those in requestList are not
  // searched: asking to join is not membership.
  return hasTeam && std::ranges::any_of(mems, [id](auto& member) { return member && member->id == id; });
}

void describe(Class<TeamMemVo> c) {
  c.constructor<>()
      .field<&TeamMemVo::id>("id")
      .field<&TeamMemVo::name>("name")
      .field<&TeamMemVo::lv>("lv")
      .field<&TeamMemVo::vip>("vip")
      .field<&TeamMemVo::hp>("hp")
      .field<&TeamMemVo::maxHp>("maxHp")
      .field<&TeamMemVo::fighting>("fighting")
      .field<&TeamMemVo::career>("career")
      .field<&TeamMemVo::gender>("gender")
      .field<&TeamMemVo::sex>("sex")
      .field<&TeamMemVo::onLine>("onLine")
      .field<&TeamMemVo::isLeader>("isLeader")
      .field<&TeamMemVo::extData>("extData");
}

void describe(Class<TeamVo> c) {
  c.constructor<>()
      .method<&TeamVo::IsInTeam>("IsInTeam")
      .field<&TeamVo::hasTeam>("hasTeam")
      .field<&TeamVo::isLeager>("isLeager")
      .field<&TeamVo::team_state>("team_state")
      .field<&TeamVo::mems>("mems")
      .field<&TeamVo::requestList>("requestList");
}

}  // namespace client
