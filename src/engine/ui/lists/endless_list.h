#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "engine/callbacks.h"
#include "engine/scenes/component.h"

namespace engine {

// A long list made of a few children: those that leave a scroll view on one side come back on the other, with the next
// item to show.
class EndlessList : public Component {
 public:
  float itemSize = 100;
  int firstItem = 0, lastItem = 0;                        // the list has no ends while both are the same
  bool hideOutside = true;                                // children that can't be seen are switched off
  Callback<void(Node*, int child, int item)> onShowItem;  // items count from 0, down or to the right

  void reset();  // puts the children at the beginning, in their order
  void wrap();   // moves those that have left

  void onStart() override { reset(); }
  void onLateFrame() override;

 private:
  bool isHorizontal() const;
  float placeOf(const Node& child) const;
  void show(Node& cell, int child, int item);
  bool exists(int item) const { return firstItem == lastItem || (item >= firstItem && item <= lastItem); }

  std::vector<Ref<Node>> children_;
  glm::vec2 shownOffset_{0};  // the panel's offset when the children were last wrapped
};

void describe(Class<EndlessList> c);

}  // namespace engine
