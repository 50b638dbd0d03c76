#pragma once
#include <string>

#include "core/scripts/win_param.h"
#include "engine/ui/widgets/panel.h"
#include "ui/windows/main_win_util.h"

namespace client {

// A window that client code builds.
class Popup : public Component {
 public:
  bool isDispose = true;       // closing ends it; otherwise it is hidden
  bool isScale = true;         // its panel is fitted to the screen
  bool isFullSizeWin = false;  // without a frame
  bool isModel = true;         // modal; windows with a frame are not
  int z = 0;                   // of its panel, from soon after the window was shown
  int layer = MainWinUtil::NORMAL_WINDOW_LAYER;
  std::string moduleName;  // its title

  bool isShow() const { return isShow_; }
  virtual void show();
  virtual void show(WinParam&) { show(); }
  virtual void close();
  virtual void setParentDepth(int depth);

  int w() const { return w_; }
  int h() const { return h_; }
  void setW(int w) { w_ = w, isChange = true; }
  void setH(int h) { h_ = h, isChange = true; }

  Node* getParent() const { return node().parent(); }  // its panel's node
  int getParentDepth() const;
  int getDepth() const;  // of the panel on the window's own node, if there is one
  void setPanelLocation(glm::vec3 v);
  void resetParentScale();
  void resetReaderQ();
  void updateReaderQ(int d);

  float Scale() const;  // the scale at which any window was last fitted to the screen

  glm::vec3 targetPos{0};  // where it moves to while it shrinks
  void hideWinByScale() { targetPos = {0, 0, 0}; }
  void onDisposeFinish();  // closes the window even while its panel is moving

 protected:
  // PopupUtil calls these two, also when it was the scripts that showed, closed or ended the window.
  friend class PopupUtil;
  virtual void onPlaced();  // the window lies on a panel now
  virtual void onLeft();    // another window may get the panel next

  void fitToScreen();
  Panel* panel() const { return getParent() ? getParent()->get<Panel>() : nullptr; }

  bool isChange = false;  // whether the size has changed

 private:
  void changez() { setPanelLocation({0, 0, z}); }

  bool isShow_ = false;
  int w_ = 1, h_ = 1;
};

}  // namespace client
