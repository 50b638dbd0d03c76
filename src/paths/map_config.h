#pragma once
#include <string>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

class MapData;

// Sizes of the current map and of the screen, as the scripts know them.
struct MapConfig : OneOfAKind {
  static constexpr int DEFAULT_WIDTH = 1136, DEFAULT_HEIGHT = 640;

  std::string currSceneId = "0";
  int QuickFubenId = 27001;  // the scene id that "GAME_EnterMap" carries in a quick dungeon

  float cellWidth = 1, cellHeight = 1;  // of a grid cell, in world units
  float width = 0, height = 0;          // of the map, in world units
  int width2D = 0, height2D = 0;        // of the map, in its file's own units
  void updateMapData(const MapData& map);

  int V_width = DEFAULT_WIDTH, V_height = DEFAULT_HEIGHT;  // of the screen, in units of the layout
  bool isNormalWin = true;                                 // whether the screen is as high as the layout was made for
  void updateScreen();

  static bool IsQuickFuben(int fubenId);
};
void describe(Class<MapConfig> c);

}  // namespace client
