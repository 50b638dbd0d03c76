/*
 * Reveals a label's text by raising its `visibleCharacters`. restart() hides everything, onFrame()
 * spends the passed time on characters, and finish() shows the rest and calls `onFinished`.
 * Characters are counted in wholeText(), as shownText() does, so breaks from wrapping count too.
 */
#include "engine/ui/texts/typewriter.h"

#include <algorithm>
#include <string_view>

#include "engine/classes/class.h"
#include "engine/classes/describe_event.h"
#include "engine/frame/time.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/texts/utf8.h"
#include "engine/ui/texts/label.h"
#include "engine/values/value_forms.h"

namespace engine {

void Typewriter::restart() {
  shown_ = 0;
  wait_ = 0;
  active_ = true;
  if (auto* label = node().get<Label>()) label->visibleCharacters = 0;
}

void Typewriter::finish() {
  // Cleared before the callbacks run, so a repeated call does nothing and a restart from a
  // callback stays in force.
  if (!std::exchange(active_, false)) return;
  if (auto* label = node().get<Label>()) label->visibleCharacters = -1;
  onFinished.call("The end of a typewriter");
}

void Typewriter::onFrame() {
  auto* label = node().get<Label>();
  if (!active_ || !label) return;
  wait_ -= the<Time>().realDelta;
  std::u32string text = wait_ <= 0 ? toCharacters(label->wholeText()) : std::u32string();
  // Time left over carries on: at 20 characters per second, a frame of 0.12 seconds starting from
  // no wait shows three and leaves a wait of 0.03.
  while (wait_ <= 0 && shown_ < int(text.size())) {
    char32_t character = text[size_t(shown_++)];
    wait_ += 1.0f / float(std::max(charactersPerSecond, 1));
    if (character == '\n') wait_ += pauseAtLineEnd;
    if (std::u32string_view(U".!?。！？").find(character) != std::u32string_view::npos) wait_ += pauseAtSentenceEnd;
  }
  label->visibleCharacters = shown_;
  // Still due after the loop means no characters are left, so the last one's pause has passed as
  // well.
  if (wait_ <= 0) finish();
}

void describe(Class<Typewriter> c) {
  c.base<Component>()
      .field<&Typewriter::charactersPerSecond>("charactersPerSecond")
      .field<&Typewriter::pauseAtSentenceEnd>("pauseAtSentenceEnd")
      .field<&Typewriter::pauseAtLineEnd>("pauseAtLineEnd")
      .property<&Typewriter::isActive>("isActive")
      .method<&Typewriter::restart>("restart")
      .method<&Typewriter::finish>("finish");
  describeEvent<&Typewriter::onFinished>(c, "onFinished");
}

}  // namespace engine
