#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/objects/shared.h"

namespace client {

struct FriendUtil {
  // The lists of other roles …
  static constexpr int TYPE_GOODFRIEND = 1;
  static constexpr int TYPE_BLACK = 3;
  static constexpr int TYPE_FOES = 5;
  static constexpr int TYPE_NEAR = 6;

  // … and the tabs of their window.
  static constexpr int TYPE_GOODFRIEND_WINDOW = 0;
  static constexpr int TYPE_NEAR_WINDOW = 1;
  static constexpr int TYPE_BLACK_WINDOW = 2;
  static constexpr int TYPE_FOES_WINDOW = 3;
  static constexpr int TYPE_FIND_FRIEND_WINDOW = 4;
  static constexpr int TYPE_FRIEND_MANAGE_WINDOW = 5;
};

// A role in one of those lists.
class FriendVO : public Record {
 public:
  int64_t id = 0;
  std::optional<std::string> name;
  int gender = 0;
  int career = 0;
  int64_t factionId = 0;
  std::optional<std::string> factionName;
  int lvl = 0;
  int vipLv = 0;
  int place = 0;
  int camp = 0;
  int fighting = 0;
  int64_t lastTime = 0;
  int priority = 0;  // which list
  int sceneId = 0;
  float posX = 0, posY = 0;  // world x and z
  bool isOnline = false;
  int teamSign = 0;
  int intimacy = 0;
  int distance = 0;
  int name_color = 0;
  int is_give_strength = 0;
};
void describe(Class<FriendVO> c);

}  // namespace client
