#pragma once
#include <cstdint>

#include "engine/scenes/self_built.h"

namespace engine {
class Sprite;
}

namespace client {

// A bar for life and one for energy. A game adds this component to a node of its own, and tells it the values.
class PlayerInfoPrefab : public SelfBuilt {
 public:
  void SetMaxWidth(int blood, int energy);
  void setValue(int value, int maxValue);
  void SetEnergy(int64_t mp, int64_t maxMp);
  void forceUpdate();  // both bars full, that for life at the width for which it was drawn
  void setPos(float x, float y, float z);

  bool isLoadChild = true;  // true: builds the bar for life; false: finds both bars among the children of its node
  Ref<Sprite> playerBlood, playerEnergy;
  int bloodWidth = drawnBloodWidth, energyWidth = 77;  // of full bars
  int minWidth = 14;                                   // of a bar that isn't empty
  float currentExp = 0;                                // the width that was worked out last

 private:
  static constexpr int drawnBloodWidth = 160;
  void build() override;
  void buildBar();
  void fill(Sprite* bar, float value, float maxValue, int fullWidth);
};

void describe(Class<PlayerInfoPrefab> c);

}  // namespace client
