#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "engine/scenes/node.h"

namespace client {

// Lays its children out on an arc, which drags and taps turn until one of them, the selected one, lies in the middle.
class ArcScrollView : public Component {
 public:
  enum SortType : int { Anticlockwise = -1, Clockwise = 1 };

  float speed = 0.5f;          // degrees for each pixel of a drag
  float centerAngle = 0;       // where the middle is, in degrees from straight up, clockwise
  float cellAngleOffset = 30;  // from child to child
  float radius = 0;
  SortType sortType = Clockwise;
  float scale = 0.9f;              // how large a child is beside its neighbour nearer to the middle
  Callback<void(Node*)> onSelect;  // replaced by the click handler that a child already has

  int selectedIndex() const { return selectIdx_; }
  void setSelectedIndex(int index);  // jumps there
  void Reposition();
  void UpdatePosition();

  void onStart() override { Reposition(); }
  void onFrame() override;

 private:
  bool Init();
  float turnTo(int index) const;
  void snapTo(int index);
  void OnClick(Node* clicked);
  void OnDrag(Node* dragged, glm::vec2 delta);
  void OnDragEnd(Node* dragged);
  float degreesPerPixel() const;

  std::vector<Ref<Node>> childs_;
  int centerIdx_ = 0;
  int selectIdx_ = -1;
  float angleOffset_ = 0;  // how far the arc is turned
  float fitAngle_ = 0;     // where the arc turns to after a tap or a drag
  bool snapping_ = false;
};
void describe(Class<ArcScrollView> c);

}  // namespace client
