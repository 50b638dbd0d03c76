#pragma once
#include <glm/vec2.hpp>
#include <string>

namespace client {

class AnimalPlayer;

// What the server knows of an actor.
struct Truth {
  glm::vec2 point;
  bool isAlive = true;
  bool mayBeHidden = false;  // by the player's settings
};

// What a player would find wrong with an actor, in words: "stands at (21, 21) instead of (24, 21); is invisible". Empty
// when all holds that must hold a few seconds after anything, whatever was cut short. Only what is in view has a body.
std::string whatIsWrong(const AnimalPlayer& actor, const Truth& truth);

}  // namespace client
