#pragma once
#include <cstdint>

namespace client {

// NPCs that features lead the player to, by their ids in the tables: the<SpecialNpcs>(). Each new own player reads
// them.
struct SpecialNpcs {
  void read();

  int64_t FactionExpressNPC_ID = 0, FactionGetNPC_ID = 0;  // send and receive the guild's escort cart
  int64_t DeliveryReceiveNpcId = 0, DailyGetNPC_ID = 0;    // likewise the daily one
  int64_t LoopTaskNpcId = 801040032;
  int64_t TrialTaskNpcId = 801040034;
  int64_t WarehouseNpcId = 801040021;
  int64_t MarryNpcId = 801040035;
};

}  // namespace client
