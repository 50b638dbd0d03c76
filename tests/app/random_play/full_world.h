#pragma once
#include <array>

#include "tests/combat/arena.h"

namespace client {

// The arena with something of everything that the client can load. Whatever has a number has one from 1 to 4, where
// the client doesn't ask for a certain one.
class FullWorld : public Arena {
 public:
  static constexpr int missile = 411100004, charge = 411100005, chain = 410000051, spin = 411110002;
  static constexpr std::array skills{baseSkill, bolt, storm, bite, missile, charge, chain, spin};
  static constexpr std::array buffs{1, 2, 3, 4, 1101, 1201, 5001, 5002, 5006, 10000};
  // Three with exits, and some that have rules of their own.
  static constexpr std::array scenes{sceneId, sceneId, sceneId, 10200, 10200, 10300, 30001, 30101, 30401, 40003, 40008};
  using Arena::ownId, Arena::start;

 protected:
  FullWorld();

 private:
  static std::string showyBody();
  void addScenes();
  void addFights();
  void addSounds();
};

}  // namespace client
