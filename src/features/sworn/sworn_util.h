#pragma once
#include <string>
#include <vector>

#include "engine/values/json.h"

namespace client {

struct SwornUtil {
  static constexpr int SWORN_LVL = 30;  // the level from which a role may swear
  static constexpr int maxSwornLvl = 20;

  static std::vector<std::string> getPartnerNameList();  // the other members of the own team
  static std::string getPartnerName();                   // the first two names of that list

  // The tables about sworn teams and their missions; null when missing.
  static Json getSwornConfig();
  static Json getSwornMissionConfig();
};

}  // namespace client
