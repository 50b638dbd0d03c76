/*
 * Shows the text of TrafficLog in a scrolling label, with controls to filter, clear, copy and
 * switch the recording, and a label for the state dump. build() makes the fixed controls, and
 * buildLogView() adds the log's label once the placeholder list reports completion. Until then
 * txtMessage_ and input_ are null, which onFrame() and the copy button allow for. onFrame()
 * compares version numbers to decide whether the text has to be laid out again.
 */
#include "features/console/out_put_panel.h"

#include "engine/device/clipboard.h"
#include "engine/space/box_collider.h"
#include "engine/ui/lists/drag_forwarder.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/anchors.h"
#include "features/console/state_dump.h"
#include "features/console/traffic_log.h"
#include "net/debug_config.h"
#include "ui/buttons/button.h"
#include "ui/buttons/check_box.h"
#include "ui/lists/scroll_container.h"
#include "ui/texts/text_input.h"
#include "ui/ui_create.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/popup_util.h"

namespace client {

void OutPutPanel::init() {
  if (std::exchange(inited_, true)) return;
  build();
  txtFilter_->setText("50001");
  the<UiEvents>().select(&txtFilter_->node());
}

void OutPutPanel::build() {
  // Both init() and onStart() call build(), in either order; a filter that exists marks the work
  // as done.
  if (txtFilter_) return;
  node().setScale(glm::vec3(1));
  ScrollContainer& placeholder = UICreate::createScrollContainer(node());
  placeholder.setSize(370, 330);
  placeholder.setLocation(8, -6, 0);
  // buildLogView() uses txtPanel_, which is made further down, so this callback has to come after
  // build() has got there.
  placeholder.onComplete = {this, [this, &placeholder](Node*) { buildLogView(&placeholder.node()); }};

  txtFilter_ = &UICreate::createInput(node(), 4, -340, 380, 30);
  txtFilter_->node().name = "filter";
  addButton("清 除", 155, -403, [] { the<TrafficLog>().clear(); });
  addButton("复 制", 280, -403, [this] { the<Clipboard>().text = txtMessage_ ? txtMessage_->text() : ""; });
  addButton("信息", 156, -462, [this] { toggleInfo(); });
  CheckBox& start = UICreate::createCheckBox(node(), "开始", 36, -403);
  start.node().name = "开始";
  // Set before onSelect is attached, so that showing the current state doesn't write it back.
  start.setSelected(the<DebugConfig>().isDebug);
  start.onSelect = [](CheckBox*, bool isOn) { the<DebugConfig>().isDebug = isOn; };

  txtPanel_ = &node().addChild("MsgPanel").add<Panel>();
  txtPanel_->clipping = Panel::Clipping::soft;
  txtPanel_->clipRegion = {182, -172, 380, 330};
  txtPanel_->setDepth(the<PopupUtil>().getNewDepth(MainWinUtil::NORMAL_WINDOW_LAYER));
  txtPanel_->node().add<ScrollView>().movement = {0, 1};

  infoLab_ = &UICreate::createLabel(node(), "", -281, -6, 100, 30, 18);
  infoLab_->node().name = "info";
  infoLab_->setPivot(Pivot::topLeft);
  infoLab_->node().setPosition({-281, -6, 0});
  infoLab_->setOverflow(Label::Overflow::resizeFreely);
  infoLab_->setDepth(5);
  infoLab_->node().setActive(false);

  the<TrafficLog>().listen(*txtFilter_);
}

void OutPutPanel::addButton(const char* caption, int x, int y, Callback<void()> clicked) {
  Button& button = UICreate::createButton(node(), caption, x, y, 104, 50, 22);
  button.node().name = caption;
  button.onClick = {this, [clicked](Node*) { clicked(); }};
}

void OutPutPanel::buildLogView(Node* placeholder) {
  placeholder->destroy();
  Node& panel = txtPanel_->node();
  txtMessage_ = &UICreate::createLabel(panel, "", 7, -335, 370, 330, 18);
  txtMessage_->node().name = "log";
  txtMessage_->setPivot(Pivot::bottomLeft);
  txtMessage_->node().setPosition({7, -335, 0});
  txtMessage_->setOverflow(Label::Overflow::resizeHeight);
  auto& anchors = txtMessage_->node().add<Anchors>();
  // Insets of 5 on both sides leave 370 of the panel's width of 380, the width the label was
  // created with.
  anchors.left = {&panel, 0, 5};
  anchors.right = {&panel, 1, -5};

  Node& drag = UICreate::createNode(&node(), 192, -172, 0);
  drag.name = "drag";
  // This box covers the log's area and takes the drags, which DragForwarder hands to the panel's
  // ScrollView; build() must have added that one before.
  drag.add<BoxCollider>().size = {370, 330, 1};
  drag.add<Sprite>().setDepth(4);
  drag.add<DragForwarder>().scrollView = panel.get<ScrollView>();
  input_ = &drag.add<TextField>();
  input_->label = txtMessage_;
}

void OutPutPanel::onFrame() {
  const TrafficLog& log = the<TrafficLog>();
  // The exchange comes last, so a version isn't marked as shown while the view is still missing.
  // shownVersion_ starts at -1 and the log at 0, so the first pass with a view always fills it.
  if (!txtMessage_ || !input_ || std::exchange(shownVersion_, log.version()) == log.version()) return;
  input_->setValue(log.text());
  txtMessage_->setText(log.text());
}

void OutPutPanel::toggleInfo() {
  Node& info = infoLab_->node();
  info.setActive(!info.active());
  // The dump is taken at the moment of opening and doesn't follow later changes; hiding and
  // showing it again takes a new one.
  if (info.active()) infoLab_->setText(stateDump());
}

}  // namespace client
