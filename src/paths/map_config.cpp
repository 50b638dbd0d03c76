/*
 * Holds the sizes of the map and the screen and offers them to the scripts. Map sizes are copied
 * from a `MapData`, screen sizes are worked out from the device, and `describe` binds both updates
 * and the fields.
 */
#include "paths/map_config.h"

#include <cstdlib>

#include "core/global_var.h"
#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/scenes/scenes.h"
#include "engine/to_int.h"
#include "paths/map_data.h"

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
  // Without this object the earlier values stay, at first the defaults.
  if (!the<Scenes>().find("MainUIRoot")) return;
  const float screenWidth = float(the<Application>().screenWidth),
              screenHeight = float(the<Application>().screenHeight);
  // The limit lies just below 16:9, so 1920 x 1080 is wide. Wide screens keep the layout's height
  // and gain width: 2400 x 1080 has scale 1.6875 and a width of 1422. Others keep its width: 1024
  // x 768 gets a height of about 852.
  const bool isWide = screenWidth / screenHeight >= 1.77f;
  const float scale = isWide ? screenHeight / DEFAULT_HEIGHT : screenWidth / DEFAULT_WIDTH;
  the<GlobalVar>().scaleRatio = scale;
  V_width = toInt(screenWidth / scale);
  V_height = toInt(screenHeight / scale);
  // The tolerance takes in a height that rounding has moved by one.
  isNormalWin = std::abs(V_height - DEFAULT_HEIGHT) < 2;
}

// Goes by the leading digits: 27001 and 270 count, 12700 doesn't.
bool MapConfig::IsQuickFuben(int fubenId) { return std::to_string(fubenId).starts_with("27"); }

// Scripts give a table with the sizes of a map, or nothing for the current map.
static void updateFromScript(MapConfig& config, const Value& sizes) {
  if (sizes.isNone()) return config.updateMapData(the<MapData>());
  MapData map;
  map.gridWidth2D = sizes["gridWidth2D"].as<int>();
  map.gridHeight2D = sizes["gridHeight2D"].as<int>();
  map.gridWidth3D = sizes["gridWidth3D"].as<int>();
  map.gridHeight3D = sizes["gridHeight3D"].as<int>();
  map.cellWidth3D = sizes["cellWidth3D"].as<float>();
  map.cellHeight3D = sizes["cellHeight3D"].as<float>();
  config.updateMapData(map);
}

// The scripts' "updateMapData" is `updateFromScript`, which takes a table or nothing, and not the
// method of that name.
void describe(Class<MapConfig> c) {
  c.constructor<>()
      .constant("DEFAULT_WIDTH", MapConfig::DEFAULT_WIDTH)
      .constant("DEFAULT_HEIGHT", MapConfig::DEFAULT_HEIGHT)
      .field<&MapConfig::currSceneId>("currSceneId")
      .field<&MapConfig::QuickFubenId>("QuickFubenId")
      .field<&MapConfig::cellWidth>("cellWidth")
      .field<&MapConfig::cellHeight>("cellHeight")
      .field<&MapConfig::width>("width")
      .field<&MapConfig::height>("height")
      .field<&MapConfig::width2D>("width2D")
      .field<&MapConfig::height2D>("height2D")
      .field<&MapConfig::V_width>("V_width")
      .field<&MapConfig::V_height>("V_height")
      .field<&MapConfig::isNormalWin>("isNormalWin")
      .method<&updateFromScript>("updateMapData")
      .method<&MapConfig::updateScreen>("updateScreen")
      .classMethod<&MapConfig::IsQuickFuben>("IsQuickFuben");
}

}  // namespace client
