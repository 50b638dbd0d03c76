/*
 * Lends each window a pooled panel and a depth, notes both in a WindowPlace on the window's node,
 * and takes them back when the window goes. `show` fills the place in. `close`, a second `show`,
 * the end of the node and the end of the scripts lead to `leave`, which gives it back. Scripts may
 * also take panels and depths by hand, so `close` has a second path for windows without a place.
 * The panels, the depths by layer, `openNum` and `openWinNameList` are shared state and have to
 * change together.
 */
#include "ui/windows/popup_util.h"

#include <algorithm>
#include <iterator>

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/scripts/lua_manager.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/ui/widgets/raised.h"
#include "engine/ui/widgets/widget.h"
#include "ui/data_utils.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup.h"
#include "ui/windows/window_place.h"

namespace client {

// Whichever comes first, `close` or the end of the node, gives the place back; the other finds
// `taken` false and does nothing.
void WindowPlace::onDestroy() { the<PopupUtil>().leave(*this); }

// ---- windows

PopupUtil::PopupUtil() {
  the<LuaManager>().afterEnd += Callback<void()>([] { the<PopupUtil>().endScriptWindows(); });
}

bool PopupUtil::show(Node* g, int layer) {
  if (!g) return false;
  // A window that is shown twice first returns its old panel and depth. Otherwise the old depth
  // would stay in its layer and `CanGuide` could stay false.
  if (auto* place = g->get<WindowPlace>()) leave(*place);
  Panel* panel = getPanel();
  if (!panel) return false;
  g->setActive(true);
  g->setParent(&panel->node(), false);
  g->setPosition({0, 0, 0});
  g->setScale({1, 1, 1});
  auto& place = g->getOrAdd<WindowPlace>();
  place.panel = &panel->node();
  place.layer = layer;
  place.depth = getWindowDepth(layer);
  place.taken = true;

  panel->node().setPosition({0, 0, 0});
  panel->setDepth(place.depth);
  panel->sortingOrder = place.depth;
  panel->setAlpha(1);
  // Touches beside the window's own widgets end here, on a screen of any shape.
  constexpr float beyondTheScreen = 10'000;
  auto& collider = panel->node().getOrAdd<BoxCollider>();
  collider.center = {0, 0, 0};
  collider.size = {beyondTheScreen, beyondTheScreen, 0};
  collider.setEnabled(true);
  // The sum is made in double, so even the largest int cannot overflow before `toInt` gets it.
  openNum = toInt(openNum + 1.0);
  addOrRemoveNewPanel(g, true);
  // Comes last because the popup relies on its new parent, depth and panel: Window binds its frame
  // to the panel here.
  if (auto* popup = g->get<Popup>()) popup->onPlaced();
  return true;
}

void PopupUtil::close(Node* g, bool dispose, int layer) {
  Node* parent = g ? g->parent() : nullptr;
  if (!parent) return;
  addOrRemoveNewPanel(g, false);
  auto* place = g->get<WindowPlace>();
  if (dispose) {
    ModuleConfig::getInstance().removeModule(g->name);
    g->destroy();
  } else {
    g->setActive(false);
    // A hidden window moves off its panel, which can then be lent to another window without
    // showing this one as well.
    if (parent != DataUtils::getWindowUIGo()) g->setParent(DataUtils::getWindowUIGo(), false);
    std::erase_if(hidden_, [&](auto& window) { return !window || window == g; });
    hidden_.push_back(g);
  }
  if (place) return leave(*place);
  // The scripts placed it by themselves.
  Panel* panel = parent->get<Panel>();
  // Scripts can set the count and `reset` sets it to 0 while windows are open, so it stops there:
  // 3 becomes 2, and 0 stays 0.
  openNum = std::max(openNum, 1) - 1;
  freePanel(parent);
  removeWindow(layer, panel ? panel->depth() : 0);
}

// Gives back once what the window was given.
void PopupUtil::leave(WindowPlace& place) {
  // The flag is cleared before anything else, so a second `leave` that starts during `onLeft` ends
  // here too.
  if (!std::exchange(place.taken, false)) return;
  if (auto* popup = place.node().get<Popup>()) popup->onLeft();
  std::erase_if(openWinNameList, [&](auto& window) { return !window || window == &place.node(); });
  // After `reset` a window that is still open lies on a panel the pool has forgotten. Its count
  // went with the reset, so it must not lower the count of newer windows.
  if (isPooled(place.panel.get())) openNum = std::max(openNum, 1) - 1;
  freePanel(place.panel.get());
  removeWindow(place.layer, place.depth);
}

void PopupUtil::closeAllWin(const std::string& notThis, bool closeLuaWin) {
  // The list is taken out first, because `addOrRemoveNewPanel` and `leave` change
  // `openWinNameList` while the loop closes windows.
  auto windows = std::exchange(openWinNameList, {});
  auto isKept = [&](const Ref<Node>& window) { return window && !notThis.empty() && window->name == notThis; };
  auto kept = std::find_if(windows.begin(), windows.end(), isKept);
  if (kept != windows.end()) {
    openWinNameList.push_back(*kept);
  } else {
    isOpeningWin = false;
  }
  // Goes from the newest window to the oldest. Entries are tested for null on the way, since a
  // window may have ended meanwhile. Nodes without a Popup are passed over; for them there is the
  // notification below.
  for (size_t i = windows.size(); i-- > 0;) {
    auto* popup = windows[i] && !isKept(windows[i]) ? windows[i]->get<Popup>() : nullptr;
    if (popup) popup->close();
  }
  if (closeLuaWin) AppFacade::Instance().SendNotification("GAME_CloseAllWin");
}

// Panels in use are merely forgotten here, and `freePanel` destroys them when their windows leave.
// `depths_` stays as it is, because those windows still give their depths back.
void PopupUtil::reset() {
  openNum = 0;
  openWinNameList.clear();
  for (auto& panel : std::exchange(panels_, {})) {
    if (panel && !panel->node().active()) panel->node().destroy();
  }
  for (auto& window : std::exchange(hidden_, {})) {
    if (window && !window->active() && window->get<Popup>()) window->destroy();
  }
}

// The next scripts know nothing of them, and could never close them. They may have put some elsewhere than `show` did.
void PopupUtil::endScriptWindows() {
  isOpeningWin = false;
  std::vector<WindowPlace*> places;
  // All places are collected before the first window is destroyed, so the search does not run over
  // a tree that is changing.
  for (auto& root : the<Scenes>().roots())
    std::ranges::copy(root->getBelow<WindowPlace>(true), std::back_inserter(places));
  for (WindowPlace* place : places) {
    if (place->node().get<Popup>()) continue;
    leave(*place);  // not only at its end: by then the next scripts may have windows
    place->node().destroy();
  }
  // Nor may an animation that the scripts have begun on a panel go on with the next window there.
  for (auto& panel : panels_) {
    if (panel && panel->node().getBelow<Popup>(true).empty()) panel->node().destroy();
  }
  // Starts the books anew from the places that are still taken, which also drops depths that
  // scripts took with `getWindowDepth` and did not return. Two popups left in one layer at depths
  // 100 and 150 give a count of 2 and one entry with both depths.
  openNum = 0;
  depths_.clear();
  for (WindowPlace* place : places) {
    if (!place->taken) continue;
    ++openNum;
    depths_[place->layer].push_back(place->depth);
  }
}

bool PopupUtil::CanGuide() const {
  return !depths_.contains(MainWinUtil::NORMAL_WINDOW_LAYER) && !depths_.contains(MainWinUtil::TIPS_WINDOW_LAYER);
}

void PopupUtil::addOrRemoveNewPanel(Node* g, bool isAdd) {
  const bool known = std::find(openWinNameList.begin(), openWinNameList.end(), g) != openWinNameList.end();
  if (!isAdd) {
    std::erase(openWinNameList, g);
  } else if (!known) {
    openWinNameList.push_back(g);
  }
}

// ---- panels

Panel* PopupUtil::getPanel() {
  // Dropping ended panels first lets the loop below use each entry without a test. A free panel is
  // switched on before it is handed out, so the next call cannot hand it out again; `freePanel`
  // switches it off.
  std::erase_if(panels_, [](auto& panel) { return !panel; });
  for (auto& panel : panels_) {
    if (panel->node().active()) continue;
    panel->node().setActive(true);
    return panel.get();
  }
  Node* root = DataUtils::getWindowUIGo();
  if (!root) {
    logError("There is no node \"window\" to show windows on");
    return nullptr;
  }
  auto& panel = root->addChild("WindowPanel").add<Panel>();
  panel.node().add<Widget>().setDepth(-5);
  panels_.push_back(&panel);
  return &panel;
}

bool PopupUtil::isPooled(const Node* panel) const {
  return std::any_of(panels_.begin(), panels_.end(), [&](auto& each) { return each && &each->node() == panel; });
}

void PopupUtil::freePanel(Node* panel) {
  // The root holds the panels and the hidden windows, so it must stay on even when a script window
  // lay directly on it.
  if (!panel || panel == DataUtils::getWindowUIGo()) return;
  if (isPooled(panel)) {
    panel->setPosition({0, 0, 0});
    panel->setScale({1, 1, 1});
    panel->get<Panel>()->queue = Panel::Queue::automatic;
  } else if (panel->name == "WindowPanel") {  // `reset` has forgotten it while its window was open
    panel->destroy();
  }
  panel->setActive(false);
}

// ---- depths

int PopupUtil::getWindowDepth(int layer) {
  // The first window of a layer gets the layer's number as its depth, the next ones start from the
  // highest depth there. For layer -10 the list keeps -10 while the caller gets 0, and the second
  // window is raised from 0.
  auto& depths = depths_[layer];
  const int highest = depths.empty() ? 0 : std::max(*std::max_element(depths.begin(), depths.end()), 0);
  const int depth = depths.empty() ? layer : raised(highest, 50);
  depths.push_back(depth);
  return std::max(depth, 0);
}

// Takes one depth out of the layer, and the layer itself with its last depth. `CanGuide` and
// `getNewDepth` rely on this: a layer in the map has at least one depth.
void PopupUtil::removeWindow(int layer, int depth) {
  auto found = depths_.find(layer);
  if (found == depths_.end()) return;
  auto& depths = found->second;
  auto place = std::find(depths.begin(), depths.end(), depth);
  depths.erase(place == depths.end() ? depths.begin() : place);  // the window has gone, whatever depth it gives back
  if (!depths.empty()) return;
  depths_.erase(found);
  // Sent when a layer empties and `CanGuide` holds, even if the emptied layer is neither of the
  // two it asks about.
  if (CanGuide()) AppFacade::Instance().SendNotification("GUIDE_CheckGuide");
}

// Reserves nothing: two calls in a row give the same depth unless a window comes or goes between
// them.
int PopupUtil::getNewDepth(int depth) const {
  for (auto& [layer, depths] : depths_) depth = std::max(depth, *std::max_element(depths.begin(), depths.end()));
  return raised(depth, zDepthOffset);
}

void describe(Class<PopupUtil> c) {
  c.method<&PopupUtil::getWindowDepth>("getWindowDepth")
      .method<&PopupUtil::removeWindow>("removeWindow")
      .method<&PopupUtil::CanGuide>("CanGuide")
      .method<&PopupUtil::show>("show")
      .method<&PopupUtil::getPanel>("getPanel")
      .method<&PopupUtil::close>("close")
      .method<[](PopupUtil&) { return 0; }>("lastGayZ")
      .method<&PopupUtil::getNewDepth>("getNewDepth")
      .method<&PopupUtil::closeAllWin>("closeAllWin")
      .method<&PopupUtil::reset>("reset")
      .field<&PopupUtil::zDepthOffset>("zDepthOffset")
      .field<&PopupUtil::openNum>("openNum")
      .field<&PopupUtil::openWinNameList>("openWinNameList")
      .field<&PopupUtil::isOpeningWin>("isOpeningWin");
}

}  // namespace client
