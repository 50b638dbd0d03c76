/*
 * Keeps the wedding data of the own role and of others, and derives the name of the husband's
 * picture from it.
 */
#include "records/role/marry_util.h"

#include "engine/classes/class.h"
#include "messages/core/logic.h"

namespace client {

std::string MarryUtil::getHubandSrc() const {
  // The own wedding goes first; the data of others counts only without one.
  const Value& wedding = selfData.isNone() ? othersData : selfData;
  if (wedding.isNone()) return "";
  // Career 3 gives "xianlv3", and a missing career gives "xianlv0".
  return "xianlv" + std::to_string(wedding["partner_career_1"].to<int>().value_or(0));
}

void MarryUtil::setOthersData(const Proto80101409& notice) {
  // Replaces the whole table, so nothing of an earlier notice stays. getHubandSrc and scripts look
  // the values up by these keys.
  othersData = Table{{"float_id", notice.float_id},
                     {"partner_id_1", notice.partner_id_1},
                     {"partner_career_1", notice.partner_career_1},
                     {"partner_id_2", notice.partner_id_2},
                     {"partner_career_2", notice.partner_career_2}};
}

void describe(Class<MarryUtil> c) {
  // No constructor is registered here, unlike for the plain records.
  c.method<&MarryUtil::getHubandSrc>("getHubandSrc")
      .field<&MarryUtil::keepsakeId>("keepsakeId")
      .field<&MarryUtil::selectedUserId>("selectedUserId")
      .field<&MarryUtil::partnerId>("partnerId")
      .field<&MarryUtil::partnerName>("partnerName")
      .field<&MarryUtil::othersData>("othersData")
      .field<&MarryUtil::selfData>("selfData")
      .field<&MarryUtil::isMarried>("isMarried");
}

}  // namespace client
