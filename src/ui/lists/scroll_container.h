#pragma once
#include <glm/vec4.hpp>
#include <optional>

#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/ui/controls/scroll_bar.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/widgets/panel.h"

namespace client {

// A window onto rows that scroll up and down. It builds itself before its first frame; the rows go below `content`.
class ScrollContainer : public Component {
 public:
  Callback<void(Node*)> onComplete;  // called when the container has been built
  bool dragable = false;             // whether a drag may also begin between the rows

  void setSize(int w, int h) { size_ = {w, h}; }  // before it is built
  void setLocation(float x, float y, float z) { node().setPosition({x, y, z}); }
  void setDepth(int depth);
  void showBar(bool s);
  void setBarLocation(glm::vec3 point);
  void SetBaseClipRegion(glm::vec4 region);
  void ResetPosition();
  void check();  // puts back a clip region that has moved too far, once the rows stand still
  void UpdateCollider();

  Panel* content() const { return content_.get(); }
  ScrollView* dragPanel() const { return dragPanel_.get(); }
  ScrollBar* bar() const { return bar_.get(); }

  void onStart() override;
  void onLateFrame() override;

 private:
  void createBar();
  void createPanel();
  void onUpdateBar();

  Ref<ScrollBar> bar_;
  Ref<Panel> content_;
  Ref<ScrollView> dragPanel_;
  Ref<BoxCollider> dragcollider_;
  glm::ivec2 size_{200, 300};
  std::optional<glm::vec3> barLocation_;
  int depth_ = 1;
  bool isShowBar_ = false;
  Bounds known_;  // the content's bounds that the collider was last fitted to
};

}  // namespace client
