/*
 * Copies id and value pairs into a map; a repeated id keeps its last value, and ids from earlier
 * calls stay.
 */
#include "records/items/body_equip_update_vo.h"

#include "messages/core/items.h"

namespace client {

void BodyEquipUpdateVO::SetPairObjDic(std::span<const ProtoPairObj> jewel_list) {
  for (auto& jewel : jewel_list) pairObjDic[jewel.obj_id] = jewel.obj_value;
}

}  // namespace client
