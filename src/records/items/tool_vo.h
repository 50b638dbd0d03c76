#pragma once
#include <cstdint>

#include "engine/values/value.h"
#include "records/items/holy_soldier_vo.h"
#include "records/items/tool_base_vo.h"

namespace client {

// An item of any kind, with what the table says of it. MoreUtil makes them.
class ToolVO : public ToolBaseVO {
 public:
  Text name;
  int goldPrice = 0;
  int sysPrice = 0;
  int sellMoneyType = 0;
  Text des;
  std::string outputDes;
  int color = 0;  // its quality
  int use_lvl = 0;
  int auction = 0;
  bool serverMore = false;
  int overlap = 1;
  int cannotDestroy = 0;
  int type = 0;
  Text windowName;
  int referenceId = -1;
  bool batchUse = false;
  int light = 0;
  int vipType = 0;
  Text model;
  Value proList;  // the table's own list, or what the scripts have set
  bool isNew = false;
  Text shortDes;
  int tried_part = 0;
  bool isUseEggFuse = false;
  std::shared_ptr<HolySoldierVO> holyVO = std::make_shared<HolySoldierVO>();
  int64_t timeout_tick = -1;
  std::shared_ptr<ScriptTable> extData;
};
void describe(Class<ToolVO> c);

// An item that is no equipment.
class PropsVO : public ToolVO {
 public:
  int unUse = 0;
  int property = 0;
  int moneyOpenType = 0;
  int moneyOpenVal = 0;
};
void describe(Class<PropsVO> c);

}  // namespace client
