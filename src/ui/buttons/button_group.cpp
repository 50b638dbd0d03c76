#include "ui/buttons/button_group.h"

#include <algorithm>

#include "engine/objects/services.h"

namespace client {
namespace {

struct ButtonGroups {
  StringMap<ButtonGroup> byName;
};

}  // namespace

void Selectable::setGroupName(const std::string& name) {
  if (name == groupName_) return;
  if (auto* left = group()) left->reomve(*this);
  groupName_ = name;
  if (auto* joined = group()) joined->add(*this);
}

ButtonGroup* Selectable::group() const { return groupName_.empty() ? nullptr : &ButtonGroup::getGroup(groupName_); }

ButtonGroup& ButtonGroup::getGroup(const std::string& name) { return the<ButtonGroups>().byName[name]; }

void ButtonGroup::add(Selectable& member) {
  std::erase_if(list_, [](auto& each) { return !each; });
  if (std::find(list_.begin(), list_.end(), &member) == list_.end()) list_.push_back(&member);
}

void ButtonGroup::reset() {
  for (auto& member : std::vector(list_)) {
    if (member) member->setSelected(false);
  }
}

}  // namespace client
