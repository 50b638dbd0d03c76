/*
 * Keeps the names of the opened functions of the game and asks the scripts whether a scene object
 * may be selected. `Init` fetches the script function that `canSelected` calls, and stores the
 * screen size for others to use.
 */
#include "ui/windows/main_win_util.h"

#include <algorithm>

#include "core/global_var.h"
#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/device/application.h"

namespace client {

void MainWinUtil::Init() {
  auto& screen = the<Application>();
  auto& global = the<GlobalVar>();
  // `Popup::fitToScreen` compares window sizes with these two. They are copies, taken when `Init`
  // runs.
  global.fullScreenWidth = float(screen.screenWidth);
  global.fullScreenHeight = float(screen.screenHeight);
  canSelectFun_ = the<LuaManager>().GetLuaFunction("ModelSelection.CanSelect");
}

bool MainWinUtil::canSelected(const Value& model) const {
  // Without a script function, as before `Init`, nothing is barred from selection.
  if (!canSelectFun_) return true;
  return Value(canSelectFun_).as<Callback<bool(Value)>>()(model);
}

void MainWinUtil::OpenFunction(const std::string& funName, bool isOpen) {
  // Removing the name first keeps it in the list at most once: opening "bag" twice leaves one
  // entry, and closing it then needs no second pass.
  std::erase(functionOpenDic, funName);
  if (isOpen) functionOpenDic.push_back(funName);
}

bool MainWinUtil::IsOpenedFunction(const std::string& funName) const {
  auto& open = functionOpenDic;
  // Once `openAllModule` has set the flag, the list no longer matters.
  return isOpenAllFunction || std::find(open.begin(), open.end(), funName) != open.end();
}

void describe(Class<MainWinUtil> c) {
  c.method<&MainWinUtil::Init>("Init")
      .method<&MainWinUtil::openAllModule>("openAllModule")
      .method<&MainWinUtil::OpenFunction>("OpenFunction")
      .method<[](MainWinUtil& windows, const std::string& funName, bool) { return windows.IsOpenedFunction(funName); },
              &MainWinUtil::IsOpenedFunction>("IsOpenedFunction")
      .field<&MainWinUtil::functionOpenDic>("functionOpenDic")
      .constant("NORMAL_READERQ", MainWinUtil::NORMAL_READERQ)
      .constant("POPUP_READERQ", MainWinUtil::POPUP_READERQ)
      .constant("TOP_WIN_READERQ", MainWinUtil::TOP_WIN_READERQ)
      .constant("TOP_EFFECT_READERQ", MainWinUtil::TOP_EFFECT_READERQ)
      .constant("MAIN_WINDOW_LAYER", MainWinUtil::MAIN_WINDOW_LAYER)
      .constant("NORMAL_WINDOW_LAYER", MainWinUtil::NORMAL_WINDOW_LAYER)
      .constant("TIPS_WINDOW_LAYER", MainWinUtil::TIPS_WINDOW_LAYER)
      .constant("GUIDE_WINDOW_LAYER", MainWinUtil::GUIDE_WINDOW_LAYER)
      .constant("LOADING_WINDOW_LAYER", MainWinUtil::LOADING_WINDOW_LAYER)
      .constant("MAX_TOP_WINDOW_LAYER", MainWinUtil::MAX_TOP_WINDOW_LAYER);
}

}  // namespace client
