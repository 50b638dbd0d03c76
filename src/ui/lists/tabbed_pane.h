#pragma once
#include <glm/vec4.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/class_name.h"
#include "engine/scenes/node.h"
#include "engine/ui/lists/scroll_view.h"
#include "engine/ui/widgets/panel.h"
#include "ui/images/sprite_presets.h"

namespace client {

class TabButton;

// The content of a tab: a component that also derives from this.
class ITabbed {
 public:
  virtual void init() = 0;     // called when the tab is shown
  virtual void dispose() = 0;  // called when another tab is shown
  virtual bool isCreated() const = 0;
  virtual std::string getTitle() const = 0;         // the text on the tab's button
  virtual std::string getEnglishTitle() const = 0;  // the name of the content's node

 protected:
  ~ITabbed() = default;
};

// A row of buttons over as many contents, of which one is shown. It builds itself before its first frame and shows a
// selection in the frame after it was made.
class TabbedPane : public Component {
 public:
  // ---- what it is built with

  std::string styleName = "TabbedPane", styleKey = "contentRoundImage";  // of the background
  int tabWidth = 103, tabHeight = 41;                                    // of the selected button
  int tabNormalWidth = 103, tabNormalHeight = 41;                        // of the others
  int tabHeight_value = -6;                                              // raises the row of buttons
  int tabOffset = 60;                                                    // where the first button lies
  int tabGap = 10;
  bool needDispose = true;  // whether hidden contents are told so, by `dispose`
  bool isScroll = false;    // the row of buttons scrolls inside of `clipRange`
  glm::vec4 clipRange{0};

  template <std::derived_from<Component> T>
  requires std::derived_from<T, ITabbed>
  void appendTab() { appendTab({className(typeid(T)), &componentType<T>()}); }

  // ---- the selection

  int selectedIndex() const { return selectedIndex_; }
  void setSelectedIndex(int index);
  std::string selectedTabName() const;  // the class of its content; empty when there is none
  void setSelectedTabName(std::string_view tabName) { setSelectedIndex(GetTabIndexByName(tabName)); }
  void setSelected(int index);  // at once, like a tap

  int GetTabIndexByName(std::string_view tabName) const;  // -1 when there is none
  Node* getPanelByIndex(int index) const;
  Node* getPanelByName(std::string_view tabName) const { return getPanelByIndex(GetTabIndexByName(tabName)); }
  TabButton* getTabButton(int index) const;

  // ---- how it looks

  void setLocation(int x, int y) { node().setPosition({x, y, 0}); }
  void setSize(int w, int h) { size_ = {w, h}, isChange_ = true; }
  void setDepth(int d) { depth_ = d; }  // of what is built afterwards
  void setScrollPanelDepth(int d);
  void setBgVisible(bool v);
  void SetTabBtnGray(const std::vector<bool>& grayList);

  void onStart() override;
  void onFrame() override;

 private:
  struct Tab {
    std::string name;
    const ComponentType* type;
    Ref<TabButton> button = {};
    Ref<Node> panel = {};
  };
  void appendTab(Tab tab);
  void build(Tab& tab);
  void createBackground();
  void createScroll();
  void onChange(Node* clicked);
  void select(size_t index);
  void layoutTitle();

  std::vector<Tab> tabs_;
  Ref<Node> tabContent_, content_;
  Ref<UISlicedSprite> bg_;
  Ref<Panel> scrollPanel_;
  Ref<ScrollView> draggablePanel_;

  int selectedIndex_ = -1;
  int selections_ = 0;  // how many there have been
  glm::ivec2 size_{0};
  int depth_ = -1;
  int scrollPanelDepth_ = 2;
  bool bgVisible_ = false;
  bool isChange_ = false, isLayout_ = false, selectedChange_ = false;  // for the next frame
};

}  // namespace client
