#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "engine/callback.h"

namespace client {
using namespace engine;

// What walk requests ask about the own player. Those who know the answers set them; without a player nobody moves.
struct OwnPlayer {
  Callback<bool()> canMove;                     // as far as the player itself is concerned
  Callback<std::optional<glm::vec2>()> facing;  // of its model, on the ground; none while it has no model
  Callback<int()> sceneId;
  Callback<bool()> isWatchStatue;  // the client looks through the eyes of a statue

  bool hooking = false;       // auto-battle runs
  bool isMovingCam = false;   // the camera is being moved
  bool isMoveBorder = false;  // the last request ended at a wall close by
};

}  // namespace client
