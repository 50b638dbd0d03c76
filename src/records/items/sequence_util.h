#pragma once

namespace client {

// The containers in which items lie, as the server numbers them.
struct SequenceUtil {
  static constexpr int WRITE_MAIL = 0, READ_MAIL = 0;
  static constexpr int BODY = 1;
  static constexpr int PACK = 2;
  static constexpr int FASHION = 3;
  static constexpr int WAREHOUSE = 5;
  static constexpr int TREASURE = 6;
  static constexpr int MOUNT_EQUIP = 7;
  static constexpr int BACKSALE = 8;
  static constexpr int PARTNER = 9;
  static constexpr int Equip = 10;
  static constexpr int PARTNERBACKSALE = 11;
  static constexpr int HOLYSOLDIER = 12;
  static constexpr int PARHOLYSOLDIER = 13;
  static constexpr int SPCIAL_EQUIP = 14;
};

}  // namespace client
