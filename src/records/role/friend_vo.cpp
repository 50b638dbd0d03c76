/*
 * Registers the record of another role, as shown in the lists of friends, foes and others, for
 * scripts; it is plain data without methods.
 */
#include "records/role/friend_vo.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<FriendVO> c) {
  // `priority` holds one of the list codes of FriendUtil, not a window tab: the blacklist is 3 as
  // a list but 2 as a tab. The codes themselves are not registered here.
  c.constructor<>()
      .field<&FriendVO::id>("id")
      .field<&FriendVO::name>("name")
      .field<&FriendVO::gender>("gender")
      .field<&FriendVO::career>("career")
      .field<&FriendVO::factionId>("factionId")
      .field<&FriendVO::factionName>("factionName")
      .field<&FriendVO::lvl>("lvl")
      .field<&FriendVO::vipLv>("vipLv")
      .field<&FriendVO::place>("place")
      .field<&FriendVO::camp>("camp")
      .field<&FriendVO::fighting>("fighting")
      .field<&FriendVO::lastTime>("lastTime")
      .field<&FriendVO::priority>("priority")
      .field<&FriendVO::sceneId>("sceneId")
      .field<&FriendVO::posX>("posX")
      .field<&FriendVO::posY>("posY")
      .field<&FriendVO::isOnline>("isOnline")
      .field<&FriendVO::teamSign>("teamSign")
      .field<&FriendVO::intimacy>("intimacy")
      .field<&FriendVO::distance>("distance")
      .field<&FriendVO::name_color>("name_color")
      .field<&FriendVO::is_give_strength>("is_give_strength");
}

}  // namespace client
