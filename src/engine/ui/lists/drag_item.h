#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <utility>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/ui/touches/pointer_listener.h"

namespace engine {

class DropArea;
class Panel;

// Something that fingers can take to another place. Dropped on a DropArea, or below one, it hangs there from then on;
// elsewhere it goes back. While it is dragged it still ends with the node that it came from.
class DragItem : public Component, public PointerListener {
 public:
  // The drags that take the item along. Those in other directions are left to the scroll view that it lies in.
  enum class Restriction { none, horizontal, vertical, afterHold };

  Restriction restriction = Restriction::none;
  float holdSeconds = 1;

  bool isDragging() const { return dragging_; }

  void onPress(bool down) override;
  void onDrag(glm::vec2 delta) override;
  void onDragEnd() override;
  void onLateFrame() override;
  void onDestroy() override;

 protected:
  virtual void dragStarted() {}
  virtual void dragReleased(Node* /*surface*/) {}  // what lies below the finger, or null

 private:
  bool takesAlong(glm::vec2 way) const;
  void release(Ref<Node> surface);
  void putDown(DropArea* area);  // null: back where the item came from
  void setLoose(bool loose);     // switches its collider and its DragForwarder off or on
  void rise();                   // above all panels, also those that open meanwhile
  void sink();                   // back

  bool dragging_ = false, decided_ = false;
  double pressedAt_ = 0;
  Ref<Node> home_;
  size_t homeIndex_ = 0;
  glm::vec3 homePosition_{0};
  Ref<Panel> panel_;                                // that it has only while it is dragged
  std::vector<std::pair<Ref<Panel>, int>> depths_;  // of its panels before they rose
};

void describe(Class<DragItem> c);

}  // namespace engine
