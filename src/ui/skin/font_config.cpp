#include "ui/skin/font_config.h"

#include "core/texts/lan_util.h"
#include "engine/space/box_collider.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/widget_tree.h"

namespace client {

std::string FontConfig::makeColorStr(const std::string& str, const std::string& color) {
  std::string marked = LanUtil::getValue("100222");
  for (auto& [mark, text] : {std::pair("{0}", &color), std::pair("{1}", &str)}) {
    if (size_t at = marked.find(mark); at != marked.npos) marked.replace(at, 3, *text);
  }
  return marked;
}

void FontConfig::fixedColliderSize(Label* label) {
  if (!label) return;
  BoxCollider& collider = addWidgetCollider(label->node());
  label->setColliderFollows(false);
  glm::vec2 size = label->printedSize();
  collider.size = {size, 0};
  collider.center = {size.x / 2, 0, 0};
}

}  // namespace client
