#pragma once
#include <string>
#include <vector>

#include "engine/values/json.h"

namespace client {

struct SwornUtil {
  static constexpr int SWORN_LVL = 30;  // from which a role may swear
  static constexpr int maxSwornLvl = 20;

  static std::vector<std::string> getPartnerNameList();  // the others of the own team
  static std::string getPartnerName();                   // the first two of them

  // Maps, or null.
  static Json getSwornConfig();
  static Json getSwornMissionConfig();
};

}  // namespace client
