#pragma once
#include <cstddef>
#include <iterator>

namespace client {

// What can begin for a living actor.
enum class Beginning {
  nothing,  // something older has ended
  walk,
  attack,
  flinch,
  push,  // a motion without an action of its own
  rush,
  jump,
  placement,
  death,
  anotherAction,
};

struct Ended {
  bool attack, queuedAttack, flinch, walk, motion;
};

// Who may end what a living actor does: everybody asks this table. Only what begins ends something that goes on. The
// end of something never ends anything else: it leads back to what still goes on, and else to standing.
constexpr Ended endedBy(Beginning what) {
  constexpr bool yes = true, no = false;
  constexpr Ended table[] = {
      // attack, queued attack, flinch, walk, motion
      {no, no, no, no, no},       // nothing
      {yes, yes, yes, yes, yes},  // a walk; but a spin goes on
      {yes, yes, yes, yes, no},   // an attack waits for the one before; a monster walks on
      {no, no, yes, no, no},      // a flinch
      {no, no, no, yes, yes},     // a push
      {no, no, yes, yes, yes},    // a rush
      {yes, yes, yes, yes, yes},  // a jump
      {no, no, no, yes, yes},     // a placement
      {yes, yes, yes, yes, no},   // a death
      {yes, yes, yes, no, no},    // another action
  };
  static_assert(std::size(table) == size_t(Beginning::anotherAction) + 1);
  return table[size_t(what)];
}

}  // namespace client
