#pragma once
#include "engine/scenes/component.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/touches/pointer_listener.h"

namespace engine {

// Lets a finger on its node scroll a view: the given one, or the nearest one above.
class DragForwarder : public Component, public PointerListener {
 public:
  Ref<ScrollView> scrollView;

  void onStart() override;
  void onPress(bool down) override;
  void onDrag(glm::vec2 delta) override;
};

void describe(Class<DragForwarder> c);

}  // namespace engine
