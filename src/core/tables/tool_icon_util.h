#pragma once
#include <string>
#include <unordered_map>

#include "engine/log.h"

namespace client {
using namespace engine;

// Which atlas holds the icon of an item.
class ToolIconUtil {
 public:
  void setData(std::unordered_map<std::string, std::string> atlasByIcon) { atlasByIcon_ = std::move(atlasByIcon); }
  std::string getValue(const std::string& icon) const {
    auto found = atlasByIcon_.find(icon);
    if (found != atlasByIcon_.end()) return found->second;
    logError("找不到指定图标所在图集:{}", icon);
    return "";
  }

 private:
  std::unordered_map<std::string, std::string> atlasByIcon_;
};

}  // namespace client
