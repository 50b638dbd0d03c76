#include "core/texts/font_config.h"

#include "core/texts/lan_util.h"
#include "engine/space/box_collider.h"
#include "engine/texts/filled.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/widget_tree.h"

namespace client {

std::string FontConfig::makeColorStr(const std::string& str, const std::string& color) {
  return filled(LanUtil::getValue("100222"), {color, str});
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
