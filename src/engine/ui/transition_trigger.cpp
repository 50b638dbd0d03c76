#include "engine/ui/transition_trigger.h"

#include "engine/ui/transition.h"

namespace engine {

void TransitionTrigger::play(bool forward) {
  Node& from = target ? *target : node();
  if (!from.active()) from.setActive(true);
  for (Transition* transition : from.getBelow<Transition>()) {
    if (transition->group != group || (&transition->node() != &from && !includeChildren)) continue;
    if (direction == Direction::toggle) {
      transition->toggle();
    } else if (fromBeginning) {
      transition->restart();
    } else {
      transition->play(forward == (direction == Direction::forward));
    }
  }
}

void TransitionTrigger::onEnable() {
  if (event == Event::enable) play(true);
}
void TransitionTrigger::onClick() {
  if (event == Event::click && enabled()) play(true);
}
void TransitionTrigger::onPress(bool down) {
  if (event == Event::press && enabled()) play(down);
}
void TransitionTrigger::onHover(bool over) {
  if (event == Event::hover && enabled()) play(over);
}

}  // namespace engine
