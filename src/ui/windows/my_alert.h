#pragma once
#include <string>

#include "ui/windows/window.h"

namespace client {

// Tells the player something or asks a question. There is one at a time: a second question takes the place of the
// first. An alert that asks nothing closes after some seconds.
class MyAlert : public Window {
 public:
  // These settings hold for the next alert only.
  struct Settings {
    std::string OK_STR, CANCEL_STR;  // empty: the usual texts
    int spaceY = 0;                  // between the lines of the message
    bool showClose = true;
    int txtHeight = 106, txtYOffset = 0;
    Label::Alignment align = Label::Alignment::center;
    bool cancelEnable = false;  // a second button
    bool okBtnLeft = true;
  };
  static Settings& settings() { return the<Settings>(); }

  static MyAlert& getInstance();
  // The first button calls `callback`; an alert without one asks nothing. The second button calls `closeBack`. So does
  // closing the alert in another way, unless `CANCEL_STR` gives the second button a text of its own.
  void showWindow(const std::string& desc, Callback<void()> callback, const std::string& title = {},
                  Callback<void()> closeBack = {}, int fontsize = 20, int w = 441, int h = 277);

  MyAlert();
  void close() override;

 protected:
  void OnStart() override;
  void OnLaterStart() override;

 private:
  void ask();  // shows the present question, also on an alert that is on the screen already
  void createContent();
  void answer(Callback<void()> chosen);
  void onBtnClick(Node*) { answer(callback_); }
  void onCancelBtnClick(Node*) { answer(closeBack_); }
  void CloseCountDown();

  Ref<Label> desLabel_, titlelabel_;
  Ref<Button> okBtn_, cancelBtn_;
  Settings settings_;
  std::string descString_, titleStr_;
  int fontSize_ = 20;
  Callback<void()> callback_, closeBack_;
  int closeTime_ = 0;
};

}  // namespace client
