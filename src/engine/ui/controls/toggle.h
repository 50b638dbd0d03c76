#pragma once
#include "engine/callbacks.h"
#include "engine/scenes/component.h"
#include "engine/ui/touches/pointer_listener.h"
#include "engine/ui/widgets/widget.h"

namespace engine {

// A check box: one click ticks it, another one clears it again.
class Toggle : public Component, public PointerListener {
 public:
  Ref<Widget> checkMark;   // can be seen while it is ticked
  int group = 0;           // only one of a group is ticked; 0 for none
  bool mayBeNone = false;  // a click on the ticked one of a group clears it
  Callbacks<> onChange;

  bool value() const { return value_; }
  void setValue(bool value);

  void onStart() override { show(); }
  void onEnable() override;
  void onDisable() override;
  void onClick() override;

 private:
  void show();
  bool value_ = false;
};

void describe(Class<Toggle> c);

}  // namespace engine
