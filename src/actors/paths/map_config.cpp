#include "actors/paths/map_config.h"

#include <cstdlib>

#include "actors/paths/map_data.h"
#include "core/global_var.h"
#include "engine/application.h"
#include "engine/scenes.h"
#include "engine/to_int.h"

namespace client {

void MapConfig::updateMapData(const MapData& map) {
  width2D = map.gridWidth2D;
  height2D = map.gridHeight2D;
  width = float(map.gridWidth3D);
  height = float(map.gridHeight3D);
  cellWidth = map.cellWidth3D;
  cellHeight = map.cellHeight3D;
}

void MapConfig::updateScreen() {
  if (!the<Scenes>().find("MainUIRoot")) return;
  const float screenWidth = float(the<Application>().screenWidth),
              screenHeight = float(the<Application>().screenHeight);
  const bool isWide = screenWidth / screenHeight >= 1.77f;
  const float scale = isWide ? screenHeight / DEFAULT_HEIGHT : screenWidth / DEFAULT_WIDTH;
  the<GlobalVar>().scaleRatio = scale;
  V_width = toInt(screenWidth / scale);
  V_height = toInt(screenHeight / scale);
  isNormalWin = std::abs(V_height - DEFAULT_HEIGHT) < 2;
}

bool MapConfig::IsQuickFuben(int fubenId) { return std::to_string(fubenId).starts_with("27"); }

}  // namespace client
