#pragma once
#include <map>
#include <string>

#include "engine/objects/services.h"

namespace engine {
template <class T>
class Class;
}

namespace client {

// Which atlas holds the icon of an item.
class ToolIconUtil : public OneOfAKind {
 public:
  void setData(std::map<std::string, std::string> atlasByIcon) { atlasByIcon_ = std::move(atlasByIcon); }
  std::string getValue(const std::string& icon) const;  // "" for an unknown icon

 private:
  std::map<std::string, std::string> atlasByIcon_;
};
void describe(Class<ToolIconUtil> c);

}  // namespace client
