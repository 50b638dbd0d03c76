#pragma once
#include <string>

#include "engine/scenes/node.h"

namespace engine {
class ScrollView;
}

namespace client {

// On the node whose children are the cells of a scroll view: after a drag one of them comes to rest in the middle, and
// whoever wants to know is told by the name of a method.
class UICenterOnChild_My : public Component {
 public:
  Callback<void()> onFinished;  // when a cell begins to move to the middle, and when it has arrived
  float strength = 8;           // of the spring
  bool isCenterNext = false;    // each flick goes on by one cell
  Ref<Node> target;             // its components are told; none: this node
  std::string functionName;     // what is called there; it gets this node
  bool includeChildren = false;

  Node* centeredObject() const { return centered_.get(); }
  void Recenter();

  void onEnable() override;

 private:
  void OnDragFinished();
  Node* chosen(ScrollView& view) const;
  void Send();

  Ref<ScrollView> view_;
  Ref<Node> centered_;
};
void describe(Class<UICenterOnChild_My> c);

}  // namespace client
