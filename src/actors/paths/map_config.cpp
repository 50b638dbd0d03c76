#include "actors/paths/map_config.h"

#include "actors/paths/map_data.h"

namespace client {

void MapConfig::updateMapData(const MapData& map) {
  width2D = map.gridWidth2D;
  height2D = map.gridHeight2D;
  width = float(map.gridWidth3D);
  height = float(map.gridHeight3D);
  cellWidth = map.cellWidth3D;
  cellHeight = map.cellHeight3D;
}

bool MapConfig::IsQuickFuben(int fubenId) { return std::to_string(fubenId).starts_with("27"); }

}  // namespace client
