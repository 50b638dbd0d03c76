#include "ui/tips_window.h"

#include <fmt/format.h>

#include "core/util.h"
#include "engine/ui/lists/grid.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/widgets/sprite.h"
#include "ui/top_window.h"

namespace client {
namespace {

void setText(Node* window, const std::string& label, const std::string& text) {
  if (auto* found = Util::Get<Label>(window, label)) found->setText(text);
}
std::string colored(const std::string& text) { return "[435569]" + text + "[-]"; }

}  // namespace

TipsWindow::TipsWindow(ResourceManagerAB& resManager)
    : rootObj_(&makeTopWindow(resManager, "ui/prefab/tips/tipswindow", 50)) {
  for (const char* unused : {"Mask", "Window02/CloseBtn"}) {
    if (Node* part = rootObj_->child(unused)) part->setActive(false);
  }
  for (const char* background : {"Window02/Grid/btnOk/btnBg", "Window02/Grid/btnNo/btnNoBg"}) {
    if (auto* sprite = Util::Get<Sprite>(rootObj_.get(), background)) sprite->setSpriteName("ui_common_button_001_n");
  }
  setText(rootObj_.get(), "Window02/Title", colored("提示"));
  setText(rootObj_.get(), "Window02/Content/ContentLbl", "");
  rootObj_->setActive(false);
}

TipsWindow::~TipsWindow() {
  if (rootObj_) rootObj_->destroy();
}

void TipsWindow::Show(const std::string& tipsContent, const std::string& btnText1, Callback<void()> onClickBtn1,
                      const std::string& btnText2, Callback<void()> onClickBtn2) {
  rootObj_->setActive(true);
  setText(rootObj_.get(), "Window02/Content/CenterContentLblCenter", colored(tipsContent));
  setButton("btnOk", "btnLbl", btnText1, std::move(onClickBtn1));
  setButton("btnNo", "btnNoLbl", btnText2, std::move(onClickBtn2));
  if (auto* grid = Util::Get<Grid>(rootObj_.get(), "Window02/Grid")) grid->reposition();
}

void TipsWindow::setButton(const std::string& name, const std::string& label, const std::string& text,
                           Callback<void()> onClick) {
  Node* button = rootObj_->child("Window02/Grid/" + name);
  if (!button) return;
  button->setActive(!text.empty());
  setText(button, label, text);
  EventListener::of(*button).click = Callback<void(Node*)>(this, [this, onClick = std::move(onClick)](Node*) {
    rootObj_->setActive(false);
    onClick();
  });
}

}  // namespace client
