#pragma once
#include <cstdint>
#include <string>

#include "engine/objects/services.h"
#include "engine/values/value.h"

namespace client {

struct Proto80101409;

// What client and scripts know of weddings: the<MarryUtil>().
struct MarryUtil : OneOfAKind {
  std::string getHubandSrc() const;  // the model of the husband; empty without a wedding
  void setOthersData(const Proto80101409& notice);

  int keepsakeId = 0;
  int64_t selectedUserId = 0;
  int64_t partnerId = 0;
  std::string partnerName;
  // Two notices, as tables for the scripts; none before they have come.
  Value othersData;  // 80101409, of the last wedding float
  Value selfData;    // 80101401, of the own wedding
  bool isMarried = false;
};
void describe(Class<MarryUtil> c);

}  // namespace client
