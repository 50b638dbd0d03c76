#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "engine/frame/input.h"
#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

template <class T>
class Class;

class Camera;
class Collider;
class Node;
class UiCamera;

// One finger on the screen, from its press to its release.
struct Press {
  int finger;
  glm::vec2 start, position;  // pixels of the screen
  Ref<Node> node;             // what it pressed, or null
  Ref<Collider> collider = {};
  int timesEnabled = 0;  // the collider's, to notice that it was off in between
  bool dragging = false;

  glm::vec2 total() const { return position - start; }
};

// Finds out what fingers and the mouse are on, and tells the nodes.
class UiEvents : public OneOfAKind {
 public:
  // A finger that moved farther than this, in pixels of the screen, drags and does not click.
  float dragThreshold = 10;

  // What a touch of this point of the screen reaches: of all boxes there the one that is drawn last. Boxes outside the
  // clipped region of their panel don't count. A box without a widget on its node counts as the lowest one below it.
  Node* under(glm::vec2 screenPoint) const;
  Camera* camera() const;                            // the topmost camera that touches go through
  const Press* current() const { return current_; }  // the touch of which the nodes are being told just now, or null
  Node* hovered() const { return hovered_.get(); }   // the node under the mouse
  // What was pressed last, and so gets what is typed.
  Node* selected() const;
  void select(Node* node) { selected_ = node; }
  // Whether it gets this frame's keys and typing. Who is selected because of them begins with the next frame.
  bool isTypedInto(const Node& node) const { return selected() == &node && typedInto_ == &node; }

  void frame();  // called by the main loop, before the frame's own calls

 private:
  friend class UiCamera;
  void begin(const Touch& touch);
  void move(Press& press, const Touch& touch);
  void release(Press press, bool mayClick);
  void hover();
  std::vector<UiCamera*> camerasFromTop() const;

  std::vector<UiCamera*> cameras_;
  std::vector<Press> presses_;
  const Press* current_ = nullptr;
  Ref<Node> hovered_, selected_, typedInto_;
};

void describe(Class<UiEvents> c);

}  // namespace engine
