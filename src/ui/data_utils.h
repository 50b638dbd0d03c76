#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scenes/node.h"

namespace client {

// The fixed nodes of the screen and the scene, found by name when they are first asked for. None when missing.
struct DataUtils {
  static Node* getNpcTalkGo();
  static Node* getMainUIGo();  // parent of what is always on the screen
  static Node* getBottomMiddleGo();
  static Node* getTopLeftGo();
  static Node* getMapGo();
  static Node* getWindowUIGo();  // parent of the windows' panels
  static Node* getAnchorUIGo();
  static Node* getUIRootCamera();
  static Node* getUIRootGo();
  static Node* getMainCamera();
  static Node& getThingGo();  // parent of all scene objects and effects; made when missing
  static Node* getSkillGo();
  static Node* getJoyStickGo();
  static Node* getTaskTrackGo();
  static Node* getTopRightGo();
  static Node* getChatGo();
  static Node* getFubenAndTeamGo();
  static Node* TopCamera();  // the anchor when there is no such camera

  // Whoever makes one of these two nodes sets it here.
  static Ref<Node>& getMainPanelGo();
  static Ref<Node>& getTaskTraceArrawGo();

  static float absFloat(float value) { return value > 0 ? value : -value; }
  static int32_t absInt(int32_t value);  // the lowest number has no positive counterpart, and stays
  static int64_t absInt64(int64_t value);

  static std::string ToMoneyForm(int32_t money);       // "1,234,567", with two digits at least
  static std::string UrlEncode(std::string_view str);  // every byte as "%" and two digits
  static const char* getCareerPrefix(int32_t career);
};

}  // namespace client
