/*
 * Carries out a request to open or close a window by name. Windows with a registered type are
 * built or shown here; for others the scripts are asked.
 */
#include "ui/windows/menu_open_command.h"

#include "core/scripts/scripts.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "ui/windows/module_config.h"

namespace client {

void MenuOpenCommand::Execute(const Notification& notification) {
  auto winParam = notification.body.share<WinParam>();
  if (!winParam) return;
  const bool showing = ModuleConfig::getInstance().isShowing(winParam->type);
  // Opening a window that shows, or closing one that doesn't, changes nothing. Any other action
  // toggles.
  if (winParam->action == (showing ? WinParam::ACTION_OPEN : WinParam::ACTION_CLOSE)) return;
  showing ? closeWin(*winParam) : showWin(notification.body, *winParam);
}

void MenuOpenCommand::showWin(const Value& body, WinParam& winParam) {
  auto& windows = ModuleConfig::getInstance();
  if (Popup* hidden = windows.getModule(winParam.type)) return hidden->show(winParam);
  const ComponentType* type = windows.GetModuleType(winParam.type);
  if (!type) return Scripts::tell("GOpenLuaWindow", {body, true});
  // `Popup::onPlaced` files the window under its node's name, so this must be the name `getModule`
  // looks for.
  Node& node = the<Scenes>().make(winParam.type);
  auto& window = static_cast<Popup&>(node.add(*type));
  window.show(winParam);
  // A window that was refused its place would otherwise stay behind as an unused node.
  if (!window.isShow()) node.destroy();
}

void MenuOpenCommand::closeWin(const WinParam& winParam) {
  if (Popup* window = ModuleConfig::getInstance().getModule(winParam.type)) return window->close();
  if (!Scripts::ask<bool>("GCloseLuaWindow", {winParam.type})) logError("没有找到lua窗口:{}", winParam.type);
}

}  // namespace client
