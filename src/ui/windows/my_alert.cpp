/*
 * Builds and reuses one alert window. `showWindow` stores the question and shows the window;
 * `OnStart` later creates the labels and buttons, and `ask` fills them in. The button handlers and
 * the countdown all end in `close`, which decides whether the cancel callback runs.
 */
#include "ui/windows/my_alert.h"

#include <utility>

#include "core/hub/module_param.h"
#include "core/texts/lan_util.h"
#include "engine/scenes/scenes.h"
#include "ui/ui_create.h"

namespace client {
namespace {

struct CurrentAlert {
  Ref<MyAlert> alert;
};
// These are keys for `LanUtil`, not texts to display.
constexpr const char* okText = "101210";
constexpr const char* cancelText = "101211";

}  // namespace

MyAlert::MyAlert() { layer = MainWinUtil::TIPS_WINDOW_LAYER; }

MyAlert& MyAlert::getInstance() {
  auto& current = the<CurrentAlert>().alert;
  // Made on first use, and again whenever the reference is empty.
  if (!current) current = &the<Scenes>().make(ModuleParam::MY_ALERT).add<MyAlert>();
  return *current;
}

void MyAlert::showWindow(const std::string& desc, Callback<void()> callback, const std::string& title,
                         Callback<void()> closeBack, int fontsize, int w, int h) {
  // Takes the prepared settings and leaves defaults behind, so they can't leak into the next
  // alert.
  settings_ = std::exchange(settings(), {});
  show();
  if (!isShow()) return node().destroy();
  descString_ = desc;
  titleStr_ = title;
  callback_ = std::move(callback);
  closeBack_ = std::move(closeBack);
  fontSize_ = fontsize;
  setW(w);
  setH(h);
  // The labels exist only after `OnStart`. A new alert skips this block, and `OnStart` calls `ask`
  // for it.
  if (desLabel_) {  // on the screen already
    ask();
    OnLaterStart();
    // `OnLaterStart` has just moved the panel to -150. `show` returned early for an alert already
    // showing, so no delayed `changez` will bring it to `z`.
    setPanelLocation({0, 0, z});
  }

  constexpr int secondsToRead = 8;
  closeTime_ = secondsToRead;
  auto countDown = Callback<void()>::to<&MyAlert::CloseCountDown>(this);
  // A question waits for its answer, so a countdown left from an earlier message must stop.
  callback_.given() ? cancelCall(countDown) : callLater(countDown, 1, 1);
}

// ---- how it is built

void MyAlert::OnStart() {
  createContent();
  ask();
  setBGStyle("ui_common_control_013");
}

void MyAlert::createContent() {
  desLabel_ = &UICreate::createLabel(*content, "", 0, 0, 100, 30, 20);
  desLabel_->node().name = "desLabel";
  desLabel_->setPivot(Pivot::center);
  desLabel_->setOverflow(Label::Overflow::shrink);
  titlelabel_ = &UICreate::createLabel(*content, "", 0, 0, 100, 30, 24);
  titlelabel_->node().name = "Titlelabel";
  titlelabel_->setPivot(Pivot::center);
  titlelabel_->setColor(Color::ofBytes(66, 87, 104));
  titlelabel_->alignment = Label::Alignment::center;
  okBtn_ = &UICreate::createButton(*content, "", 0, 0, 117, 45, 22);
  okBtn_->node().name = "okBtn";
  okBtn_->styleName = "Button4";
  okBtn_->onClick = Callback<void(Node*)>::to<&MyAlert::onBtnClick>(this);
  cancelBtn_ = &UICreate::createButton(*content, "", 0, 0, 117, 45, 22);
  cancelBtn_->node().name = "cancelBtn";
  cancelBtn_->onClick = Callback<void(Node*)>::to<&MyAlert::onCancelBtnClick>(this);
}

void MyAlert::ask() {
  auto& wanted = settings_;
  if (wanted.OK_STR.empty()) wanted.OK_STR = LanUtil::getValue(okText);
  if (wanted.CANCEL_STR.empty()) wanted.CANCEL_STR = LanUtil::getValue(cancelText);
  setSize(w(), h());
  if (getBtnClose()) getBtnClose()->node().setActive(wanted.showClose);

  desLabel_->setText(descString_);
  desLabel_->alignment = wanted.align;
  desLabel_->setFontSize(fontSize_);
  desLabel_->setSpacing({0, wanted.spaceY});
  desLabel_->setSize(w() - 65, wanted.txtHeight);
  // With the default height of 277 and no offset, y is -60; at a height of 200 it is -55.
  desLabel_->node().setPosition({w() / 2, wanted.txtYOffset - (h() == 200 ? 55 : 60), 0});
  titlelabel_->setText(titleStr_);
  titlelabel_->node().setPosition({w() / 2, 10, 0});

  okBtn_->setText(wanted.OK_STR);
  cancelBtn_->setText(wanted.CANCEL_STR);
  okBtn_->node().setActive(callback_.given());
  cancelBtn_->node().setActive(wanted.cancelEnable);
  okBtn_->setLocation(214, -126, 0);
  if (!wanted.cancelEnable) return;
  // Integer arithmetic: 441 by 277 gives left 110, right 330 and row -174, since -554 / 3 is cut
  // to -184.
  const int left = w() / 4, right = 3 * w() / 4, row = -2 * h() / 3 + 10;
  okBtn_->setLocation(wanted.okBtnLeft ? left : right, row, 0);
  cancelBtn_->setLocation(wanted.okBtnLeft ? right : left, row, 0);
}

void MyAlert::OnLaterStart() {
  Window::OnLaterStart();
  setPanelLocation({0, 0, -150});
  setLocation(float(-w() / 2), float(h() / 2), -400);
  z = -740;
  okBtn_->updateLabelZ(0);
}

// ---- its end

// The answer may ask the next question.
void MyAlert::answer(Callback<void()> chosen) {
  // `chosen` is a copy, so clearing the members doesn't touch it. They go first so that `close`
  // won't run `closeBack_` as well, and `chosen` runs last so that a new question it asks isn't
  // closed.
  callback_ = closeBack_ = nullptr;
  close();
  chosen();
}

void MyAlert::CloseCountDown() {
  // From 8, the first eight calls count down to 0 and the ninth closes.
  if (--closeTime_ < 0) close();
}

void MyAlert::close() {
  if (!isShow()) return;
  const std::string& cancel = settings_.CANCEL_STR;
  // `ask` replaces an empty text with the usual one, so both count as the plain cancel.
  const bool isCancelled = cancel.empty() || cancel == LanUtil::getValue(cancelText);
  // Taken out before closing and called after it, so that the callback may open the next alert.
  Callback<void()> cancelled = std::exchange(closeBack_, nullptr);
  cancelCalls();
  Window::close();
  if (isCancelled) cancelled();
}

}  // namespace client
