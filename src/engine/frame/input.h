#pragma once
#include <glm/vec2.hpp>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

enum class Key { escape, home, menu, enter, backspace };

// A finger on the screen as it is in the present frame.
struct Touch {
  enum Phase : int { began, moved, resting, lifted, cancelled };
  Phase phase;
  int finger;
  glm::vec2 position;     // pixels from the lower left corner of the screen
  glm::vec2 delta{0, 0};  // since the frame before
};

// Keys, touches, the mouse and typing. Tests and the sample play the player through it.
class Input : public OneOfAKind {
 public:
  void press(Key key);
  void release(Key key) { held_.erase(key); }
  bool isHeld(Key key) const { return held_.contains(key); }
  // True for everybody who asks during one fixed step, and again during one frame's own calls. A key that is pressed in
  // between is seen in the next ones.
  bool wentDown(Key key) const { return wentDown_.contains(key); }

  void touch(Touch::Phase phase, glm::vec2 position, int finger = 0) { arriving_.push_back({phase, finger, position}); }
  // The fingers that are on the screen or just left it. Each finger goes through one phase per frame, however fast it
  // was.
  const std::vector<Touch>& touches() const { return touches_; }

  void moveMouse(glm::vec2 position) { pointer_ = position, newMouseMove_ = true; }
  bool mouseMoved() const { return mouseMoved_; }
  glm::vec2 pointer() const { return pointer_; }  // where the mouse is, or the finger that touched last

  void type(std::string_view text) { arrivingText_ += text; }
  const std::string& typed() const { return typed_; }  // since the frame before

  // The main loop calls these to tell where in the frame we are.
  void update();  // at its start
  void beginStep();
  void beginFrame();
  void endFrame();

 private:
  std::set<Key> held_, wentDown_, newForStep_, newForFrame_;
  std::vector<Touch> arriving_, touches_;
  glm::vec2 pointer_{0, 0};
  bool newMouseMove_ = false, mouseMoved_ = false;
  std::string arrivingText_, typed_;
};

void describe(Class<Input> c);

}  // namespace engine
