#pragma once
#include <cstdint>
#include <unordered_map>
#include <vector>

namespace client {

struct BossBuffVO {
  int buff = 0;
  int last = 0;  // how long the buff lasts, as the server sent it
  int64_t check_tick = 0;
};

// The buffs of bosses, as the server tells of them: the<BossBuffControl>().
struct BossBuffControl {
  void AddBuff(int64_t fightId, int buffId, int last, int64_t check_tick);  // a buff that is there stays as it is
  void RemoveBuff(int64_t fightId, int buffId);

  std::unordered_map<int64_t, std::vector<BossBuffVO>> BossBuffDic;  // by the boss's `fightId`; no list is empty
};

}  // namespace client
