#pragma once
#include "ui/windows/window.h"

namespace client {

class TextArea;

// Where the player writes a wish for a wedding. The window is opened with the wedding's id; without one the wish goes
// to the last wedding again.
class EditWishWindow : public Window {
 public:
  using Window::show;
  void show(WinParam& param) override;

 protected:
  void OnStart() override;

 private:
  void initUI();
  void SendWish(Node* button);

  Ref<TextArea> area_;
};

}  // namespace client
