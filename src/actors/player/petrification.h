#pragma once
#include <map>
#include <memory>

#include "engine/objects/object.h"

namespace engine {
class Material;
class Shader;
}  // namespace engine

namespace client {

class UserPlayer;

// Makes a player grey and still while its `isStone` is set.
class Petrification : public Object {
 public:
  explicit Petrification(UserPlayer& player) : player_(player) {}

  void showSoon();  // in a second, or as soon after that as the player stands
  void ControlAnimator(bool isEnable) const;
  void restoreShaders();

 private:
  void DelayModel();
  void turnGrey();

  UserPlayer& player_;
  std::map<std::shared_ptr<Material>, Ref<Shader>> ownShaders_;
};

}  // namespace client
