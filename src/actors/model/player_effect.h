#pragma once
#include <glm/vec3.hpp>
#include <string>

#include "engine/values/json.h"

namespace client {

// A row of the table "playerHanger": an extra model, and where it hangs on a player.
class PlayerEffectData {
 public:
  struct PosData {
    glm::vec3 pos, rot;
    std::string bone;
  };
  explicit PlayerEffectData(std::string sid);

  const std::string& srcId() const { return srcId_; }
  std::string fileName() const { return config_["fileName"].toText(); }
  std::string typeString() const { return config_["floder"].toText(); }  // the folder of the asset
  std::string modelName() const { return config_["modelName"].toText(); }
  PosData getPosData(int state) const;  // 0 standing, 1 riding, 2 flying

  std::string exEffectPath;
  int type = 0;

 private:
  std::string srcId_;
  Json config_;
};

// The extra model of such a row, on a player who stands, rides or flies.
class PlayerEffect {
 public:
  enum { LUOMO_EFFECT = 1, SWORD_EFFECT, BOSS_EFFECT, NPC_EFFECT, TINAGANG_EFFECT, HUASHEN_EFFECT };
  explicit PlayerEffect(PlayerEffectData data) : data(std::move(data)) {}

  std::string getFilePath() const;
  std::string getModelName() const { return data.modelName(); }
  int state() const { return state_; }
  void updateState(int rideState) { state_ = rideState; }

  PlayerEffectData data;

 private:
  int state_ = 0;
};

}  // namespace client
