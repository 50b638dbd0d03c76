#include "engine/ui/controls/popup_list.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/ui/widgets/ui_root.h"
#include "engine/ui/widgets/widget_tree.h"
#include "engine/values/value_forms.h"

namespace engine {

void PopupList::setValue(std::string value) {
  if (value == value_) return;
  value_ = std::move(value);
  if (label) label->setText(value_);
  onChange.call("A choice from a list", value_);
}

void PopupList::onStart() {
  if (value_.empty() && !items.empty()) value_ = items.front();
  if (label) label->setText(value_);
}

void PopupList::onClick() {
  if (!enabled()) return;
  if (isOpen()) {
    close();
  } else {
    open();
  }
}

bool PopupList::hasRoomBelow(int height) const {
  auto* root = node().getAbove<UiRoot>();
  if (!root) return true;
  return boundsBelow(node(), root->node()).min().y - float(height) >= -UiRoot::screenSize(node()).y / 2;
}

void PopupList::open() {
  auto* panel = node().getAbove<Panel>();
  if (isOpen() || items.empty() || !panel) return;
  list_ = &node().addChild("list");
  list_->add<Panel>().setDepth(panel->depth() + 1);  // above everything else of its window

  Bounds own = boundsBelow(node(), node());
  int rowHeight = fontSize + 2 * padding, height = rowHeight * int(items.size()) + 2 * padding;
  int width = std::max(int(own.size().x), 2 * padding);
  bool above = position == Position::above || (position == Position::automatic && !hasRoomBelow(height));
  list_->setPosition({own.min().x, above ? own.max().y + float(height) : own.min().y, 0});

  auto& background = list_->add<Sprite>();
  background.setAtlas(atlas.get());
  background.setSpriteName(backgroundSprite);
  background.type = Picture::Type::sliced;
  background.setPivot(Pivot::topLeft);
  background.setSize(width, height);
  for (size_t i = 0; i < items.size(); ++i) {
    Node& row = list_->addChild(items[i]);
    row.setPosition({padding, -padding - int(i) * rowHeight, 0});
    auto& text = row.add<Label>();
    text.setFont(font.get());
    text.setFontSize(fontSize);
    text.setColor(textColor);
    text.setDepth(2);
    text.setPivot(Pivot::topLeft);
    text.setSize(width - 2 * padding, rowHeight);
    text.setText(items[i]);
    addWidgetCollider(row);
    EventListener::of(row).click += Callback<void(Node*)>(this, [this](Node* chosen) {
      std::string value = chosen->name;
      close();
      setValue(value);
    });
  }
}

void PopupList::close() {
  if (list_) list_->destroy();
}

// A touch anywhere else closes it.
void PopupList::onFrame() {
  if (!isOpen()) return;
  Node* selected = the<UiEvents>().selected();
  if (!selected || !selected->isBelow(node())) close();
}

void describe(Class<PopupList> c) {
  c.base<Component>()
      .field<&PopupList::items>("items")
      .field<&PopupList::label>("label")
      .field<&PopupList::position>("position")
      .field<&PopupList::atlas>("atlas")
      .field<&PopupList::backgroundSprite>("backgroundSprite")
      .field<&PopupList::font>("font")
      .field<&PopupList::fontSize>("fontSize")
      .field<&PopupList::textColor>("textColor")
      .field<&PopupList::padding>("padding")
      .field<&PopupList::onChange>("onChange")
      .property<&PopupList::value, &PopupList::setValue>("value")
      .property<&PopupList::isOpen>("isOpen")
      .method<&PopupList::open>("open")
      .method<&PopupList::close>("close")
      .enumeration<PopupList::Position>("Position");
}

}  // namespace engine
