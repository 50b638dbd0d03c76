#include "ui/data_utils.h"

#include <cstdlib>

#include "engine/scenes/scenes.h"
#include "engine/texts/string_map.h"
#include "engine/ui/widgets/panel.h"

namespace client {
namespace {

struct KnownNodes {
  StringMap<Ref<Node>> byPath;
  Ref<Node> mainPanel, taskTraceArrow;
};

Ref<Node>& known(std::string_view path) {
  auto& byPath = the<KnownNodes>().byPath;
  auto found = byPath.find(path);
  if (found == byPath.end()) found = byPath.emplace(path, nullptr).first;
  if (!found->second) found->second = the<Scenes>().find(path);
  return found->second;
}
Node* find(std::string_view path) { return known(path).get(); }

}  // namespace

Node* DataUtils::getNpcTalkGo() { return find("npcTalk"); }
Node* DataUtils::getMainUIGo() { return find("mainUI"); }
Node* DataUtils::getBottomMiddleGo() { return find("bottomMiddle"); }
Node* DataUtils::getTopLeftGo() { return find("topLeft"); }
Node* DataUtils::getMapGo() { return find("map"); }
Node* DataUtils::getWindowUIGo() { return find("window"); }
Node* DataUtils::getAnchorUIGo() { return find("Anchor"); }
Node* DataUtils::getUIRootCamera() { return find("MainUIRoot/Camera"); }
Node* DataUtils::getUIRootGo() { return find("MainUIRoot"); }
Node* DataUtils::getMainCamera() { return find("Main Camera"); }
Node* DataUtils::getSkillGo() { return find("SkillIconPanel"); }
Node* DataUtils::getJoyStickGo() { return find("joystick_touch"); }
Node* DataUtils::getTaskTrackGo() { return find("taskTrackingPanel"); }
Node* DataUtils::getTopRightGo() { return find("topRightPanel"); }
Node* DataUtils::getChatGo() { return find("chatwindow"); }
Node* DataUtils::getFubenAndTeamGo() { return find("fubenAndTeamPanel"); }

Node& DataUtils::getThingGo() {
  auto& thing = known("Thing");
  if (!thing) {
    thing = &the<Scenes>().make("Thing");
    thing->add<Panel>();
    thing->surviveSceneLoads();
  }
  return *thing;
}

Node* DataUtils::TopCamera() {
  auto& camera = known("TopCamera");
  if (!camera) camera = getAnchorUIGo();
  return camera.get();
}

Ref<Node>& DataUtils::getMainPanelGo() { return the<KnownNodes>().mainPanel; }
Ref<Node>& DataUtils::getTaskTraceArrawGo() { return the<KnownNodes>().taskTraceArrow; }

// ---- numbers

int32_t DataUtils::absInt(int32_t value) { return value < 0 ? int32_t(0 - uint32_t(value)) : value; }
int64_t DataUtils::absInt64(int64_t value) { return value < 0 ? int64_t(0 - uint64_t(value)) : value; }

// ---- texts

std::string DataUtils::ToMoneyForm(int32_t money) {
  std::string digits = std::to_string(std::abs(int64_t(money)));
  if (digits.size() < 2) digits.insert(0, "0");
  for (size_t at = digits.size(); at > 3;) digits.insert(at -= 3, ",");
  return money < 0 ? "-" + digits : digits;
}

std::string DataUtils::UrlEncode(std::string_view str) {
  constexpr char digits[] = "0123456789abcdef";
  std::string encoded;
  for (unsigned char byte : str) encoded += {'%', digits[byte / 16], digits[byte % 16]};
  return encoded;
}

const char* DataUtils::getCareerPrefix(int32_t career) { return career == 1 ? "zs" : career == 2 ? "fs" : "ck"; }

}  // namespace client
