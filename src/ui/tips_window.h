#pragma once
#include <string>

#include "engine/objects/callback.h"
#include "engine/scenes/node.h"

namespace client {

class ResourceManagerAB;

// A question with one button or two, for when no scripts run yet that could ask it.
class TipsWindow : public Object {
 public:
  explicit TipsWindow(ResourceManagerAB& resManager);
  ~TipsWindow() override;

  // A click on a button closes the window and then calls the button's handler. Without a second text there is one
  // button.
  void Show(const std::string& tipsContent, const std::string& btnText1, Callback<void()> onClickBtn1,
            const std::string& btnText2 = {}, Callback<void()> onClickBtn2 = {});

 private:
  void setButton(const std::string& name, const std::string& label, const std::string& text, Callback<void()> onClick);
  Ref<Node> rootObj_;
};

}  // namespace client
