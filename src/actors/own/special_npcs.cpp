#include "actors/own/special_npcs.h"

#include "core/tables/config_manager.h"
#include "engine/objects/services.h"

namespace client {

void SpecialNpcs::read() {
  const Json table = the<ConfigManager>().table("specialNpc");
  auto id = [&](const char* key) { return table[key].toInteger().value_or(0); };
  FactionExpressNPC_ID = id("MenpaiEscortSendNpc");
  FactionGetNPC_ID = id("MenpaiEscortGetNpc");
  DeliveryReceiveNpcId = id("DailyEscortSendNpc");
  DailyGetNPC_ID = id("DailyEscortGetNpc");
  LoopTaskNpcId = id("LoopTaskNpc");
  TrialTaskNpcId = id("TrialTaskNpc");
  WarehouseNpcId = id("WarehouseNpc");
  MarryNpcId = id("MarryNpc");
}

}  // namespace client
