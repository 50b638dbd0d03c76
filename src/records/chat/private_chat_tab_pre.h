#pragma once
#include <string>

#include "engine/scenes/component.h"

namespace client {

// On the template of a private chat's tab, whose children are "Label", "backGround" and "messageMark". A missing child
// is skipped.
class PrivateChatTabPre : public Component {
 public:
  void setText(std::string name);
  void setSelect(bool isSelected);  // selecting it hides the mark
  void setMark(bool hasUnread);
};

void describe(Class<PrivateChatTabPre> c);

}  // namespace client
