#pragma once
#include <glm/vec2.hpp>
#include <set>
#include <vector>

namespace engine {

enum class Key { escape, home, menu, enter, backspace };

struct Touch {
  enum Phase { began, moved, lifted };
  Phase phase;
  int finger;
  glm::vec2 position;  // pixels from the lower left corner of the screen
};

// Keys and touches. Tests and the sample play the player through it.
class Input {
 public:
  void press(Key key);
  void release(Key key) { held_.erase(key); }
  bool isHeld(Key key) const { return held_.contains(key); }
  // True for every asker during exactly one fixed step, and during one frame's own calls; a press in between waits.
  bool wentDown(Key key) const { return wentDown_.contains(key); }

  void touch(Touch::Phase phase, glm::vec2 position, int finger = 0) { arriving_.push_back({phase, finger, position}); }
  // All that the fingers did since the last frame, in order.
  const std::vector<Touch>& touches() const { return touches_; }

  // The main loop tells where in the frame we are.
  void beginStep();
  void beginFrame();
  void endFrame();

 private:
  std::set<Key> held_, wentDown_, newForStep_, newForFrame_;
  std::vector<Touch> arriving_, touches_;
};

}  // namespace engine
