#include "combat/fights/last_effect.h"

#include "audio/sounds/audio_manager.h"
#include "combat/fights/last_fight_util.h"
#include "core/timers/timer_jobs.h"
#include "engine/scenes/node.h"
#include "engine/stage/particle_system.h"
#include "world/registry/thing_util.h"

namespace client {

void LastEffect::loadBodyComplete(const Value&) {
  Node* body = model();
  if (!body) return;
  url = modelPath();
  body->name = modelNodeName;
  body->resetPlace();
  if (!body->children().empty()) particle = body->children().front()->get<ParticleSystem>();
  endSoon();
  the<AudioManager>().play("30102", false);
}

void LastEffect::OnError() {
  ActivityEffect::OnError();
  endSoon();
}

void LastEffect::endSoon() {
  LastFightUtil::rebackSoon();
  startJob(80, 1, Tick::to<&LastEffect::timeOut>(this));
}

void LastEffect::timeOut() {
  LastFightUtil::reback();
  the<ThingUtil>().remove(*this, true);
  dispose();
}

}  // namespace client
