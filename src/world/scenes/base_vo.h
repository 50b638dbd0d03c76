#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "engine/objects/shared.h"
#include "engine/values/nil_until_set.h"

namespace client {

// A place in a scene, as routes and the scripts' maps know it.
class BaseVo : public Record {
 public:
  static std::shared_ptr<BaseVo> at(int sceneId, glm::vec2 point);
  glm::vec2 point() const { return {posX, posY}; }

  float posX = 0, posY = 0;      // world x and z
  float toPosX = 0, toPosY = 0;  // where a transfer leads; (0, 0) for none
  int sceneId = 0;
  int type = 0;  // the kind of route

  // Kept for the scripts.
  bool isExit = false;
  int index = 0;
  std::string name;
  NilUntilSet<std::string> id;
};
void describe(Class<BaseVo> c);

}  // namespace client
