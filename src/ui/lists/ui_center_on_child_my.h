#pragma once
#include <string>

#include "engine/scenes/node.h"
#include "engine/ui/lists/center_on_child.h"
#include "engine/values/nil_until_set.h"

namespace engine {
class ScrollView;
}

namespace client {

// On the node whose children are the cells of a scroll view: after a drag one of them comes to rest in the middle, and
// the components of `target` that have a method `functionName` are told.
class UICenterOnChild_My : public CentersChildren {
 public:
  Callback<void()> onFinished;            // when a cell begins to move to the middle, and when it has arrived
  float strength = 8;                     // of the spring
  bool isCenterNext = false;              // each flick goes on by one cell
  Ref<Node> target;                       // none: this node
  NilUntilSet<std::string> functionName;  // gets this node as its parameter
  bool includeChildren = false;           // also tells the components below `target`

  Node* centeredObject() const { return centered_.get(); }
  void Recenter();
  void recenter() override { Recenter(); }

  void onEnable() override;

 private:
  void OnDragFinished();
  Node* chosen(ScrollView& view) const;
  void Send();

  Ref<ScrollView> view_;
};
void describe(Class<UICenterOnChild_My> c);

}  // namespace client
