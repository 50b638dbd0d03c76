#pragma once
#include <cstdint>

#include "engine/objects/shared.h"

namespace client {

// What a player can show in the chat.
struct FlauntUtil {
  static constexpr int FLAUNT_EQUIP = 10001;
  static constexpr int FLAUNT_ITEM = 10002;
  static constexpr int FLAUNT_FASHION = 10003;
  static constexpr int FLAUNT_GIFT = 10004;
  static constexpr int FLAUNT_PETEGG = 10005;
  static constexpr int FLAUNT_BEAUTYEGG = 10006;
  static constexpr int PET_SKILLINTRO = 70001;
  static constexpr int BEAUTY_SKILLINTRO = 70002;
};

// One thing that the player shows, as the scripts describe it.
class FlauntSendVO : public Record {
 public:
  int pack_type = 0;
  int goods_id = 0;
  int index = 0;
  int channel = 0;
  int type = FlauntUtil::FLAUNT_ITEM;
  int64_t roleID = 0;
};
void describe(Class<FlauntSendVO> c);

}  // namespace client
