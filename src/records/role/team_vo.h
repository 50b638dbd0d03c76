#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/shared.h"

namespace engine {
class ScriptTable;
}

namespace client {

// A member of a team, or who asks to be one.
class TeamMemVo : public Record {
 public:
  int64_t id = 0;
  std::optional<std::string> name;
  int lv = 0, vip = 0, hp = 0, maxHp = 0, fighting = 0, career = 0, gender = 0, sex = 0, onLine = 0;
  bool isLeader = false;
  std::shared_ptr<ScriptTable> extData;
};
void describe(Class<TeamMemVo> c);

// The team of a player.
class TeamVo : public Record {
 public:
  bool IsInTeam(int64_t id) const;

  bool hasTeam = false;
  bool isLeager = false;  // the player leads it
  int team_state = 0;
  std::vector<std::shared_ptr<TeamMemVo>> mems;
  std::vector<std::shared_ptr<TeamMemVo>> requestList;
};
void describe(Class<TeamVo> c);

}  // namespace client
