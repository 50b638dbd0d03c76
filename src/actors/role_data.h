#pragma once
#include <cstdint>
#include <string>

namespace client {

// The own role.
struct RoleData {
  int64_t roleId = 0;
  std::string nickname;
  int32_t lvl = 0;
  int32_t vipType = 0;
  struct {
    int64_t gold = 0;
  } moneyData;
  struct {
    std::string name, leaderName;
  } factionVo;  // its guild
};

}  // namespace client
