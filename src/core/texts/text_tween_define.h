#pragma once
#include <string_view>

namespace client {

// The numbers that rise from whoever is hit or healed.
struct TextTweenDefine {
  enum Type : int {
    SimpleAttack,
    SkillAttack,
    BaoAttrack,  // a critical hit
    Dodge,
    PetAttack,
    MyHeart,
    AddHp,
    XingYun,  // a lucky hit
    XiShou,   // absorbed
    beauty,
    FaBao = 11,  // a hit by the talisman
  };
  static constexpr float posOffY = 55, posInterval = 35;
  static constexpr float lastMoveDlayTime = 0, lastMoveTime = 0.7f;
  static constexpr float lastMoveStartSpeedX = -150, lastMoveStartSpeedY = 10, lastMoveGSpeed = 400;
  static constexpr const char *S_BAOJI = "baoji", *S_HUIFU = "huifu", *S_SHANBI = "shanbi", *S_XingYun = "xingyun",
                              *S_RENXING = "renxing", *S_ATTACK = "attack", *S_DEFENCE = "defence", *S_LIFE = "life";

  // The prefix in the names of the sprites that show a number of this type.
  static constexpr std::string_view getSpriteType(int type) {
    switch (type) {
      case SimpleAttack:
      case SkillAttack:
        return "y";
      case BaoAttrack:
        return "r";
      case Dodge:
      case MyHeart:
        return "d";
      case PetAttack:
        return "ui_piaozi_pet_";
      case AddHp:
        return "g";
      case XingYun:
        return "l";
      case beauty:
        return "beauty";
      case FaBao:
        return "faBao";
      default:
        return "";
    }
  }
};

}  // namespace client
