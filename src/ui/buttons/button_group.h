#pragma once
#include <string>
#include <vector>

#include "engine/scenes/node.h"
#include "engine/scenes/self_built.h"
#include "engine/texts/string_map.h"
#include "engine/values/nil_until_set.h"

namespace client {

class ButtonGroup;

// A widget that can be selected, alone or as the only one of its group.
class Selectable : public SelfBuilt {
 public:
  virtual void setSelected(bool selected) = 0;

  const NilUntilSet<std::string>& groupName() const { return groupName_; }
  void setGroupName(const std::string& name);  // empty: in no group

 protected:
  ButtonGroup* group() const;

 private:
  NilUntilSet<std::string> groupName_;
};

// Widgets of which a tap selects one.
class ButtonGroup {
 public:
  static ButtonGroup& getGroup(const std::string& name);

  void add(Selectable& member);
  void reomve(Selectable& member) { std::erase(list_, &member); }
  void reset();  // deselects all members

 private:
  std::vector<Ref<Selectable>> list_;
};

}  // namespace client
