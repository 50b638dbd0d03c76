#include "core/tables/tool_icon_util.h"

#include "engine/classes/class.h"
#include "engine/log.h"

namespace client {

std::string ToolIconUtil::getValue(const std::string& icon) const {
  auto found = atlasByIcon_.find(icon);
  if (found != atlasByIcon_.end()) return found->second;
  logError("找不到指定图标所在图集:{}", icon);
  return "";
}

void describe(Class<ToolIconUtil> c) {
  c.constructor<>().method<&ToolIconUtil::setData>("setData").method<&ToolIconUtil::getValue>("getValue");
}

}  // namespace client
