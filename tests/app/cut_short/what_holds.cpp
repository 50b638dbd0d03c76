/*
 * Compares how a client shows an actor with what is true of it and returns the differences as
 * text, empty if there are none. whatIsWrong() hands one collection of faults from check to check,
 * so a single call reports them together. Place, rest and death are checked in any case, the body
 * just for an actor in view, unless it may be hidden and is inactive. Call it when things have
 * come to rest, as walking, jumping and attacking count as faults.
 */
#include "what_holds.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "actors/player/user_player.h"
#include "engine/scenes/node.h"
#include "engine/space/renderer.h"
#include "engine/stage/animator.h"
#include "records/things/an_const.h"
#include "records/things/us_data.h"

namespace client {
namespace {

constexpr float tolerance = 0.1f;

class Faults {
 public:
  // The arguments are evaluated even if nothing is wrong, so they must be valid in either case.
  template <class... Arguments>
  void addIf(bool isWrong, fmt::format_string<Arguments...> what, Arguments&&... arguments) {
    if (!isWrong) return;
    if (!text.empty()) text += "; ";
    text += fmt::format(what, std::forward<Arguments>(arguments)...);
  }

  std::string text;
};

bool isVisible(const AnimalPlayer& actor) { return !actor.model()->getBelow<SkinnedMeshRenderer>().empty(); }

void checkPlace(const AnimalPlayer& actor, glm::vec2 point, Faults& faults) {
  const glm::vec2 at = actor.currentPoint(), body = actor.getCurrPos();
  faults.addIf(glm::distance(at, point) > tolerance, "is at ({:.3g}, {:.3g}) instead of ({:.3g}, {:.3g})", at.x, at.y,
               point.x, point.y);
  // The body is held against the actor's own point and not the truth, so a shift of both together
  // gives one fault.
  faults.addIf(glm::distance(at, body) > tolerance, "its body is at ({:.3g}, {:.3g}), it is at ({:.3g}, {:.3g})",
               body.x, body.y, at.x, at.y);
}

// All motions and fights have ended by now.
void checkRest(const AnimalPlayer& actor, Faults& faults) {
  // This is null for who is no UserPlayer, and the check for spinning is then left out.
  const auto* player = dynamic_cast<const UserPlayer*>(&actor);
  faults.addIf(actor.isMove(), "walks without end");
  faults.addIf(actor.isJumping(), "jumps without end");
  faults.addIf(actor.attacking() != nullptr, "attacks without end");
  faults.addIf(actor.nextAttackVO != nullptr, "keeps an attack for later");
  faults.addIf(player && !player->CanAttack(), "spins without end");
}

void checkLivingBody(const AnimalPlayer& actor, Faults& faults) {
  const auto* player = dynamic_cast<const UserPlayer*>(&actor);
  // A player without usData counts as not collecting and has to wait.
  const bool collects = player && player->usData() && player->usData()->isCollecting;
  const std::string_view clip = actor.model()->get<Animator>()->state();
  faults.addIf(!isVisible(actor), "is invisible");
  faults.addIf(actor.actionType != (collects ? AnConst::Collect : AnConst::Wait), "stands with the action {}",
               actor.actionType);
  faults.addIf(clip != (collects ? "collect" : "wait"), "stands with the clip \"{}\"", clip);
}

// A monster goes up in smoke, and one that died out of view is not shown any more.
void checkCorpse(const AnimalPlayer& actor, Faults& faults) {
  const std::string_view clip = actor.model()->get<Animator>()->state();
  const bool isSmoke = !actor.avatar()->active() || !actor.model()->active();
  const bool isPlayer = dynamic_cast<const UserPlayer*>(&actor);
  // Being switched off excuses a monster, but a player's corpse has to stay visible.
  faults.addIf(isSmoke ? isPlayer : !isVisible(actor), "is invisible");
  faults.addIf(!isSmoke && clip != "dead", "is dead with the clip \"{}\"", clip);
}

}  // namespace

std::string whatIsWrong(const AnimalPlayer& actor, const Truth& truth) {
  Faults faults;
  checkPlace(actor, truth.point, faults);
  checkRest(actor, faults);
  // The two flags are opposites, so equal values mean a contradiction.
  faults.addIf(actor.isDead == truth.isAlive, "counts as {}", actor.isDead ? "dead" : "alive");
  if (!actor.inView || (truth.mayBeHidden && !actor.isActive())) return faults.text;
  // Both body checks dereference the model, so its absence is settled first.
  if (!actor.model()) {
    faults.addIf(true, "has no body");
  } else if (truth.isAlive) {
    checkLivingBody(actor, faults);
  } else {
    checkCorpse(actor, faults);
  }
  return faults.text;
}

}  // namespace client
