#pragma once
#include <memory>
#include <stdexcept>

#include "actors/role_data.h"

namespace client {

// What the client knows about the player.
struct PlayerData {
  std::shared_ptr<RoleData> data;  // set by the scripts after login; none before

  const RoleData& role() const {  // throws before login
    if (!data) throw std::logic_error("the player has no role yet");
    return *data;
  }
};

}  // namespace client
