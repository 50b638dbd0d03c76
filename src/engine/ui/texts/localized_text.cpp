/*
 * Looks the key up every frame and touches the label only when the result differs from the last,
 * so a changed key is noticed too.
 */
#include "engine/ui/texts/localized_text.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/texts/localization.h"

namespace engine {

void LocalizedText::onFrame() {
  const std::string& text = the<Localization>().Get(key);
  if (text == shown_) return;
  shown_ = text;
  if (auto* label = node().get<Label>()) label->setText(text);
}

void describe(Class<LocalizedText> c) { c.base<Component>().field<&LocalizedText::key>("key"); }

}  // namespace engine
