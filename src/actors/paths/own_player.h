#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "engine/objects/callback.h"

namespace client {

// What maps and walk requests ask about the own player. Whoever brings the player sets the answers; without them there
// is none, and nobody moves.
struct OwnPlayer {
  Callback<bool()> canMove;                     // as far as the player itself is concerned
  Callback<std::optional<glm::vec2>()> facing;  // of its model, on the ground; none while it has no model
  Callback<int()> sceneId;
  Callback<bool()> isWatchStatue;  // it looks at a statue instead of playing
};

}  // namespace client
