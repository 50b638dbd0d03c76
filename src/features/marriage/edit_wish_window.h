#pragma once
#include "ui/windows/window.h"

namespace client {

class TextArea;

// Where the player writes a wish for a wedding. Its data is the wedding's id; without one it is the last wedding again.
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
