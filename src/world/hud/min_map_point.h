#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/values/value.h"

namespace engine {
class Label;
class Sprite;
class Widget;
}  // namespace engine

namespace client {

class ThingPlayer;

// A mini-map, on its panel. Ten times a second it scrolls its picture after the own player and places an icon for each
// scene object that the scripts want to see. It finds the children "MiNiMapTex", "Icon" and "Coordinate" by itself.
class MinMapPoint : public Component {
 public:
  void SetMapTex(Node& picture, bool moveMapTex);
  void RefreshMap();  // to be called after the picture or the map has changed its size
  void IsActive(bool isActive);
  void MapMove();
  void MinMapSpot();                             // places only the icons
  void RefreshIcon(const std::string& modelID);  // has the scripts dress the object's icon again
  static void RefreshAllIcon(const std::string& modelID);

  int mapViewType = 0;  // by which the scripts tell their maps apart
  Ref<Node> iconRoot, iconPrefab;
  Ref<Label> playerPosLbl;
  std::string playerPosStrFormat = "{0},{1}";
  bool isShowIfAvatarNull = false;            // also objects that were never in view get icons
  std::shared_ptr<Function> onCreateIconFun;  // (sprite)
  std::shared_ptr<Function> isShowIconFun;    // (record, mapViewType): whether the object gets an icon
  std::shared_ptr<Function> setIconNameFun;   // (sprite, record, mapViewType); `RefreshIcon` gives no type

  void onCreate() override;
  void onEnable() override { IsActive(true); }
  void onDisable() override { IsActive(false); }
  void onDestroy() override;

 private:
  bool hasScale();
  void scrollTo(glm::vec2 point);
  void showIcon(int64_t id, ThingPlayer& thing);
  Sprite* GetIcon(int64_t id, ThingPlayer& thing);
  Sprite* spareIcon();
  void Store(const Ref<Sprite>& icon);

  Ref<Widget> miniMapTex_;
  Ref<Node> miniMapTran_;  // the picture, if it scrolls
  glm::vec2 halfPicture_{0}, halfPanel_{0};
  glm::vec2 mapScale_{0};  // units of the picture per unit of the world; 0 while there is no map
  bool isInPanel_ = false;
  std::unordered_map<int64_t, Ref<Sprite>> thingPool_;  // the shown icons, by their objects' ids
  std::vector<Ref<Sprite>> pool_;                       // hidden icons, to be used again
};
void describe(Class<MinMapPoint> c);

}  // namespace client
