#include "combat/effects/boss_buff_control.h"

#include <algorithm>

namespace client {

void BossBuffControl::AddBuff(int64_t fightId, int buffId, int last, int64_t check_tick) {
  auto& buffs = BossBuffDic[fightId];
  if (std::ranges::find(buffs, buffId, &BossBuffVO::buff) == buffs.end()) buffs.push_back({buffId, last, check_tick});
}

void BossBuffControl::RemoveBuff(int64_t fightId, int buffId) {
  const auto found = BossBuffDic.find(fightId);
  if (found == BossBuffDic.end()) return;
  std::erase_if(found->second, [&](const BossBuffVO& each) { return each.buff == buffId; });
  if (found->second.empty()) BossBuffDic.erase(found);
}

}  // namespace client
