#include "ui/lists/tabbed_pane.h"

#include <utility>

#include "audio/sounds/audio_util.h"
#include "engine/ui/lists/drag_forwarder.h"
#include "engine/ui/lists/grid.h"
#include "engine/ui/widgets/widget_tree.h"
#include "ui/buttons/tab_button.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/skin/style.h"
#include "ui/ui_create.h"

namespace client {

// ---- how it is built

void TabbedPane::onStart() {
  node().setScale({1, 1, 1});
  tabContent_ = &node().addChild("tabContent");
  tabContent_->setPosition({0, 2, 0});
  if (isScroll) createScroll();
  content_ = &node().addChild("contents");
  content_->setPosition({0, -22, 0});
  createBackground();
  for (Tab& tab : tabs_) build(tab);
  if (selectedIndex_ == -1) setSelectedIndex(0);
}

void TabbedPane::createScroll() {
  scrollPanel_ = &tabContent_->add<Panel>();
  scrollPanel_->clipping = Panel::Clipping::soft;
  scrollPanel_->clipRegion = clipRange;
  scrollPanel_->clipSoftness = {2, 2};
  scrollPanel_->setDepth(scrollPanelDepth_);
  draggablePanel_ = &tabContent_->add<ScrollView>();
  draggablePanel_->dragEffect = ScrollView::DragEffect::momentum;
  auto& grid = tabContent_->add<Grid>();
  grid.pivot = Pivot::left;
  grid.cellWidth = float(tabWidth + tabGap);
  grid.cellHeight = float(tabHeight);
}

void TabbedPane::createBackground() {
  bg_ = &node().addChild("Background").add<UISlicedSprite>();
  bg_->setDepth(depth_);
  bg_->setPivot(Pivot::topLeft);
  bg_->setAtlas(the<MyUISettings>().commonAtlas.get());
  if (auto* sprite = the<Style>().spriteOf(styleName, styleKey)) bg_->setSpriteName(*sprite);
  bg_->node().setPosition({2, -36, 0});
  bg_->setSize(670, 513);
  bg_->setEnabled(bgVisible_);
}

void TabbedPane::appendTab(Tab tab) {
  tabs_.push_back(std::move(tab));
  if (content_) build(tabs_.back());
}

void TabbedPane::build(Tab& tab) {
  tab.panel = &content_->addChild();
  auto& content = dynamic_cast<ITabbed&>(tab.panel->add(*tab.type));
  tab.panel->name = content.getEnglishTitle();
  if (selections_ > 0) tab.panel->setActive(false);  // another one is shown
  tab.button = &UICreate::createTabButton(*tabContent_, content.getTitle(), 0, 0, tabWidth, tabHeight);
  tab.button->isClickSound = false;
  tab.button->onClick = Callback<void(Node*)>::to<&TabbedPane::onChange>(this);
  tab.button->setDepth(depth_ + 2);
  if (isScroll) tab.button->node().add<DragForwarder>().scrollView = draggablePanel_;
  isLayout_ = true;
}

// ---- the selection

void TabbedPane::setSelectedIndex(int index) {
  if (index == selectedIndex_) return;
  selectedIndex_ = index;
  selectedChange_ = true;
}

std::string TabbedPane::selectedTabName() const {
  return selectedIndex_ >= 0 && size_t(selectedIndex_) < tabs_.size() ? tabs_[size_t(selectedIndex_)].name : "";
}

void TabbedPane::setSelected(int index) {
  if (getTabButton(index)) select(size_t(index));
}

void TabbedPane::onChange(Node* clicked) {
  for (size_t i = 0; i < tabs_.size(); ++i) {
    if (tabs_[i].button && &tabs_[i].button->node() == clicked) return select(i);
  }
}

// The contents may append tabs meanwhile.
void TabbedPane::select(size_t index) {
  selectedIndex_ = int(index);
  selectedChange_ = false;
  isLayout_ = true;
  if (index > 0 || selections_ > 1) AudioUtil::biaoqianClickBtnSound();
  ++selections_;
  for (size_t i = 0; i < tabs_.size(); ++i) {
    Tab tab = tabs_[i];
    if (!tab.panel) continue;
    const bool selected = i == index;
    tab.button->setSelected(selected);
    tab.button->setSize(selected ? tabWidth : tabNormalWidth, selected ? tabHeight : tabNormalHeight);
    tab.panel->setActive(selected);
    auto* content = tab.panel->get<ITabbed>();
    if (selected) {
      content->init();
    } else if (needDispose) {
      content->dispose();
    }
  }
}

int TabbedPane::GetTabIndexByName(std::string_view tabName) const {
  for (size_t i = 0; i < tabs_.size(); ++i) {
    if (tabs_[i].name == tabName) return int(i);
  }
  return -1;
}

Node* TabbedPane::getPanelByIndex(int index) const {
  return index >= 0 && size_t(index) < tabs_.size() ? tabs_[size_t(index)].panel.get() : nullptr;
}
TabButton* TabbedPane::getTabButton(int index) const {
  return index >= 0 && size_t(index) < tabs_.size() ? tabs_[size_t(index)].button.get() : nullptr;
}

// ---- how it looks

void TabbedPane::onFrame() {
  if (std::exchange(isChange_, false)) bg_->setSize(size_.x, size_.y);
  if (std::exchange(isLayout_, false)) layoutTitle();
  if (std::exchange(selectedChange_, false)) setSelected(selectedIndex_);
}

void TabbedPane::layoutTitle() {
  for (int i = 0; i < int(tabs_.size()); ++i) {
    const int raised = i == selectedIndex_ ? 1 : 0;
    const int x = tabOffset + i * (tabWidth + tabGap);
    const int y = -tabHeight / 2 + tabHeight_value + 10 + raised;
    if (TabButton* button = getTabButton(i)) button->setLocation(x, y, 0, -5 + raised);
  }
}

void TabbedPane::setScrollPanelDepth(int d) {
  scrollPanelDepth_ = d;
  if (scrollPanel_) scrollPanel_->setDepth(d);
}

void TabbedPane::setBgVisible(bool v) {
  bgVisible_ = v;
  if (bg_) bg_->setEnabled(v);
}

void TabbedPane::SetTabBtnGray(const std::vector<bool>& grayList) {
  for (size_t i = 0; i < std::min(grayList.size(), tabs_.size()); ++i) {
    if (tabs_[i].button) tabs_[i].button->SetBtnGray(grayList[i]);
  }
}

}  // namespace client
