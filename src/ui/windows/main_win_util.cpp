#include "ui/windows/main_win_util.h"

#include <algorithm>

#include "core/global_var.h"
#include "core/scripts/lua_manager.h"
#include "engine/device/application.h"

namespace client {

void MainWinUtil::Init() {
  auto& screen = the<Application>();
  auto& global = the<GlobalVar>();
  global.fullScreenWidth = float(screen.screenWidth);
  global.fullScreenHeight = float(screen.screenHeight);
  canSelectFun_ = the<LuaManager>().GetLuaFunction("ModelSelection.CanSelect");
}

bool MainWinUtil::canSelected(Node* model) const {
  if (!canSelectFun_) return true;
  const Value arguments[] = {model};
  auto results = canSelectFun_->call(arguments);
  return !results.empty() && results.front().to<bool>().value_or(false);
}

void MainWinUtil::OpenFunction(const std::string& funName, bool isOpen) {
  std::erase(functionOpenDic, funName);
  if (isOpen) functionOpenDic.push_back(funName);
}

bool MainWinUtil::IsOpenedFunction(const std::string& funName) const {
  auto& open = functionOpenDic;
  return isOpenAllFunction || std::find(open.begin(), open.end(), funName) != open.end();
}

}  // namespace client
