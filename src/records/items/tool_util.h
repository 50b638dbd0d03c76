#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/values/color.h"
#include "engine/values/json.h"

namespace client {

class ToolVO;

// The codes of items, and what the table "item" says of an item by its id.
struct ToolUtil {
  // Kinds.
  static constexpr int EQUIP = 1;
  static constexpr int PROPS = 2;
  static constexpr int HOLYSOLDIER = 3;
  static constexpr int DRUG = 200;
  static constexpr int MATERIAL = 201;

  // How an item is bound to its owner.
  static constexpr int UN_BIND = 0;
  static constexpr int USE_BIND = 1;
  static constexpr int BINDED = 2;
  static constexpr int BINDED_FOREVER = 4;

  // Where equipment is worn.
  static constexpr int PART_SHOULER = 1;
  static constexpr int PART_CLOTH = 2;
  static constexpr int PART_PANT = 3;
  static constexpr int PART_CUFF = 4;
  static constexpr int PART_BELT = 5;
  static constexpr int PART_SHOE = 6;
  static constexpr int PART_HELM = 7;
  static constexpr int PART_NECKLACE = 8;
  static constexpr int PART_AMULET = 9;
  static constexpr int PART_RING = 10;
  static constexpr int PART_WEAPON = 11;
  static constexpr int PART_GLOVE = 12;
  static constexpr int PART_Special = 23;

  // The colours of qualities.
  static constexpr std::array QuasInt{"ffffff", "12ff00", "53adfa", "ff42e7", "ffb644", "ff3b3b", "ff6fa2"};
  // The colours of players' names, from the colour id 98 on.
  static constexpr std::array nameColor{Color{1, 0, 0, 1}, Color::ofBytes(255, 235, 4), white,
                                        Color::ofBytes(23, 165, 255), Color::ofBytes(255, 23, 230)};

  static Json table();  // a map, or null

  static int getType(std::string_view id);  // its kind, or -1
  static int getTypeMore(std::string_view id) { return getType(id); }
  static int getItemPackType(std::string_view id);
  static int getPart(std::string_view id);  // or -1
  static bool fitsGuildStore(std::string_view id);
  static std::string getDropModel(std::string_view id);  // what it looks like on the ground
  static int getPickUpKind(std::string_view id);         // 1 no equipment, 2 a weapon, 3 other equipment
  static bool isAttackPart(int part) { return part == PART_CUFF || (part >= PART_NECKLACE && part <= PART_GLOVE); }

  // An unknown quality is white.
  static Color getQualityColor(int quality);
  static std::string getItemNameWithColor(const ToolVO* vo);
  static std::string getItemNameWithColor(const std::string& id);
};

}  // namespace client
