#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/panel.h"

namespace client {

class WindowPlace;

// Gives every window, also those of the scripts, a panel of its own: the windows of a layer lie 50 depths apart.
class PopupUtil : public OneOfAKind {
 public:
  PopupUtil();

  // ---- windows

  bool show(Node* g, int layer);                 // false when the scene has no node for windows
  void close(Node* g, bool dispose, int layer);  // `dispose`: ends it, otherwise it is hidden
  void closeAllWin(const std::string& notThis, bool closeLuaWin);
  void reset();           // on leaving the game world
  bool CanGuide() const;  // no ordinary or tips window is open

  int zDepthOffset = 1;
  int openNum = 0;
  std::vector<Ref<Node>> openWinNameList;  // in the order in which they were shown
  bool isOpeningWin = false;               // set by the scripts

  // ---- for those who place something by themselves

  Panel* getPanel();              // a free panel; none when the scene has no node for windows
  int getWindowDepth(int layer);  // for one more window
  void removeWindow(int layer, int depth);
  int getNewDepth(int depth) const;  // above all windows, and at least `depth`
  void addOrRemoveNewPanel(Node* g, bool isAdd);

 private:
  friend class WindowPlace;
  void leave(WindowPlace& place);
  void endScriptWindows();
  bool isPooled(const Node* panel) const;
  void freePanel(Node* panel);

  std::vector<Ref<Panel>> panels_;          // a panel is free while its node is off
  std::map<int, std::vector<int>> depths_;  // that open windows have, by layer
  std::vector<Ref<Node>> hidden_;
};
void describe(Class<PopupUtil> c);

}  // namespace client
