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
  push,  // it is put elsewhere, and walks on from there
  pull,  // it slides to a point
  rush,  // the same with an action of its own
  jump,
  placement,
  death,
  anotherAction,  // such as collecting, or whatever the scripts choose
};

// What a beginning ends.
struct Ended {
  bool attack, queuedAttack, flinch, walk, motion;
};

// Who may end what a living actor does. Only what begins ends something that goes on. It asks this table
//   - whether it may be shown now, in `AnimalPlayer::mayTakeOver`,
//   - for the walk and the motion in `makeWayFor`,
//   - for the attacks in `SetAction`, as soon as its own action is shown.
// The end of something never ends anything else: it leads back to what still goes on, and else to standing (`goOn`).
constexpr Ended endedBy(Beginning what) {
  constexpr bool yes = true, no = false;
  constexpr Ended table[] = {
      // attack, queued attack, flinch, walk, motion
      {no, no, no, no, no},       // nothing
      {yes, yes, yes, no, yes},   // a walk from standing. A spin goes on, and further points end only a rush to come.
      {no, yes, yes, yes, no},    // an attack: it waits for the one before. A monster and a spin walk on.
      {no, no, yes, no, no},      // a flinch
      {no, no, no, no, yes},      // a push
      {no, no, no, yes, yes},     // a pull
      {yes, no, yes, yes, yes},   // a rush: the queued attack follows
      {yes, yes, yes, yes, yes},  // a jump
      {no, no, no, yes, yes},     // a placement
      {yes, yes, yes, yes, no},   // a death: a monster's is shown with the hit
      {yes, yes, yes, no, no},    // another action
  };
  static_assert(std::size(table) == size_t(Beginning::anotherAction) + 1);
  return table[size_t(what)];
}

}  // namespace client
