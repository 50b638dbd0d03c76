#pragma once
#include <glm/vec2.hpp>
#include <memory>

#include "engine/objects/callback.h"
#include "engine/objects/shared.h"

namespace client {

// Where the own player walks by itself, and what it does there.
class AutoRouteVO : public Record {
 public:
  std::shared_ptr<AutoRouteVO> Clone() const;  // without `onReachCall`

  int sceneId = -1;
  int thingId = -1;       // of an NPC its id in the tables
  glm::vec2 absolute{0};  // world x and z
  int exitId = -1;
  int skillId = 0;
  int action = 0;  // a move type of RolePlayer
  int type = 0;    // the kind of route
  Callback<void()> onReachCall;
};
void describe(Class<AutoRouteVO> c);

}  // namespace client
