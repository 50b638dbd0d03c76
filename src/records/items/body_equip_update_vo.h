#pragma once
#include <map>
#include <span>

#include "engine/objects/shared.h"

namespace client {

struct ProtoPairObj;

// How far the equipment on one part of the body is enhanced.
class BodyEquipUpdateVO : public Record {
 public:
  void SetPairObjDic(std::span<const ProtoPairObj> jewel_list);

  int refine_lvl_ = 0, inject_lvl_ = 0, jewel_lvl_ = 0, lucky_ = 0;
  int part_id = 0;
  std::map<int, int> pairObjDic, bindNumDic, noBindNumDic;
};

}  // namespace client
