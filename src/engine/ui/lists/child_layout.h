#pragma once
#include <vector>

#include "engine/callbacks.h"
#include "engine/scenes/component.h"

namespace engine {

// Puts the children of its node in their places: before its first frame, and when it is asked to.
class ChildLayout : public Component {
 public:
  enum class Sorting { none, alphabetic, horizontal, vertical, custom };

  Sorting sorting = Sorting::none;
  Callback<int(Node*, Node*)> compare;  // less than 0 when the first one goes first; for custom sorting
  bool skipInactive = true;
  bool animate = false;     // the children move to their places on springs
  bool keepInside = false;  // bring them back into the panel afterwards
  Callbacks<> onReposition;

  void reposition();
  void repositionLater() { later_ = true; }  // once, in the next frame
  std::vector<Node*> childrenInOrder() const;

  void onStart() override;
  void onFrame() override;

 protected:
  virtual void arrange(const std::vector<Node*>& children) = 0;
  void moveTo(Node& child, float x, float y) const;

 private:
  bool later_ = false;
};

void describe(Class<ChildLayout> c);

}  // namespace engine
