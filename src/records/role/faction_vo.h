#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/objects/shared.h"

namespace client {

// The guild of a player.
class FactionVo : public Record {
 public:
  bool hasFaction = false;
  int64_t index = 0;  // its id; 0 without one
  std::optional<std::string> name;
  int count = 0;
  int rank = 0;
  std::optional<std::string> leaderName;
  int lvl = 0;
  int currentExp = 0;
  int totalExp = 0;
  std::optional<std::string> intro;
  int position = 0;  // the player's post
  int fighting = 0;
  int indexShow = 0;
  int isApply = 0;
  int leftRecruitTime = 0;
  int salary = 0;
};
void describe(Class<FactionVo> c);

}  // namespace client
