#include "engine/ui/localized_text.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/label.h"
#include "engine/ui/localization.h"

namespace engine {

void LocalizedText::onFrame() {
  auto& localization = the<Localization>();
  if (key == shownKey_ && localization.version() == shownVersion_) return;
  shownKey_ = key;
  shownVersion_ = localization.version();
  if (auto* label = node().get<Label>()) label->setText(localization.Get(key));
}

void describe(Class<LocalizedText> c) { c.base<Component>().field<&LocalizedText::key>("key"); }

}  // namespace engine
