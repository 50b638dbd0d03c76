/*
 * Shows the state of one private chat's tab by changing the children of its node, which are looked
 * up by name at each call.
 */
#include "records/chat/private_chat_tab_pre.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/sprite.h"

namespace client {
namespace {

// Null stands both for a missing child and for a child without a T, so callers need one test.
template <class T>
T* partOfTab(const Node& tab, std::string_view name) {
  Node* child = tab.child(name);
  return child ? child->get<T>() : nullptr;
}

}  // namespace

void PrivateChatTabPre::setText(std::string name) {
  if (auto* label = partOfTab<Label>(node(), "Label")) label->setText(std::move(name));
}

void PrivateChatTabPre::setSelect(bool isSelected) {
  if (auto* sprite = partOfTab<Sprite>(node(), "backGround")) {
    sprite->setSpriteName(isSelected ? "friendChatSelect" : "friendChatNormal");
    sprite->setSize(86, 40);
    sprite->node().setPosition({-11, 0, 0});
  }
  // Deselecting leaves the mark as it is, so a tab with unread messages stays marked.
  if (isSelected) setMark(false);
}

void PrivateChatTabPre::setMark(bool hasUnread) {
  if (Node* mark = node().child("messageMark")) mark->setActive(hasUnread);
}

void describe(Class<PrivateChatTabPre> c) { c.base<Component>(); }

}  // namespace client
