#pragma once
#include <glm/vec2.hpp>
#include <string_view>

#include "engine/objects/services.h"

namespace engine {

template <class T>
class Class;

class Node;

// Plays the player: finds things by name and touches them where a finger would. What it does arrives with the next
// frames, like everything that fingers do. When a finger could not reach the thing, it does nothing, says so in the log
// and answers false.
class Hand : public OneOfAKind {
 public:
  bool tap(std::string_view path);
  bool drag(std::string_view path, glm::vec2 way);  // in pixels of the screen

  bool tap(Node& node);
  bool drag(Node& node, glm::vec2 way);

  void tapAt(glm::vec2 screenPoint);  // whatever is there, also in the world
  void type(std::string_view text);   // into the field that was tapped last

 private:
  bool reaches(Node& node, glm::vec2& screenPoint) const;
};

void describe(Class<Hand> c);

}  // namespace engine
