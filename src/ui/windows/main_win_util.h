#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/values/function.h"

namespace client {

// What windows and scripts agree on: layers, the screen, and which functions of the game are open.
struct MainWinUtil : OneOfAKind {
  // Render queues for models and effects inside windows.
  static constexpr int NORMAL_READERQ = 3400;
  static constexpr int POPUP_READERQ = 3410;
  static constexpr int TOP_WIN_READERQ = 3490;
  static constexpr int TOP_EFFECT_READERQ = 3500;
  // The depth of the first window of a layer.
  static constexpr int MAIN_WINDOW_LAYER = 2000;
  static constexpr int NORMAL_WINDOW_LAYER = 3500;
  static constexpr int TIPS_WINDOW_LAYER = 4500;
  static constexpr int GUIDE_WINDOW_LAYER = 5500;
  static constexpr int LOADING_WINDOW_LAYER = 6400;
  static constexpr int MAX_TOP_WINDOW_LAYER = 6500;

  void Init();  // on entering the game world

  bool canSelected(const Value& model) const;  // whether the player may select this scene object
  void openAllModule() { isOpenAllFunction = true; }
  void OpenFunction(const std::string& funName, bool isOpen);
  bool IsOpenedFunction(const std::string& funName) const;

  bool isOpenAllFunction = false;
  std::vector<std::string> functionOpenDic;

 private:
  std::shared_ptr<Function> canSelectFun_;  // the scripts' function that answers `canSelected`
};
void describe(Class<MainWinUtil> c);

}  // namespace client
