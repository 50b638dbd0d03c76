/*
 * Works out from a few noted game times whether particles are being sent and whether any are left.
 * `play`, `stop` and `clear` note the present time, and the questions compare it with the notes,
 * so nothing has to be updated each frame.
 */
#include "engine/stage/particle_system.h"

#include <algorithm>
#include <limits>

#include "engine/classes/class.h"
#include "engine/frame/time.h"

namespace engine {

// Without a loop, begun at 10 with a duration of 5, it sends until 15, or until 12 if stopped
// then.
double ParticleSystem::sendsUntil() const { return loop ? stopped_ : std::min(stopped_, began_ + duration); }

void ParticleSystem::play() {
  if (isPlaying() || !running()) return;
  began_ = the<Time>().game;
  // Infinity means not stopped yet; the minimum in `stop` turns it into the present time, and a
  // second stop keeps the earlier one.
  stopped_ = std::numeric_limits<double>::infinity();
}

void ParticleSystem::stop() { stopped_ = std::min(stopped_, the<Time>().game); }
void ParticleSystem::clear() { cleared_ = the<Time>().game; }

bool ParticleSystem::isPlaying() const { return running() && the<Time>().game < sendsUntil(); }

bool ParticleSystem::hasParticles() const {
  // Begun at 10 without a loop, with duration and lifetime 5, the last particle leaves at 15 and
  // is gone at 20. A clear at 16 leaves none, as nothing was sent after it.
  double now = the<Time>().game, lastSent = std::min(now, sendsUntil());
  return lastSent > std::max(began_, cleared_) && now < lastSent + lifetime;
}

float ParticleSystem::time() const { return isPlaying() ? float(the<Time>().game - began_) : 0; }

void ParticleSystem::onEnable() {
  if (playOnEnable) play();
}

void ParticleSystem::onDisable() {
  // Without this an endless system would still count as playing when switched on again, and `play`
  // would not begin anew.
  stop();
  clear();
}

void describe(Class<ParticleSystem> c) {
  c.base<Component>()
      .field<&ParticleSystem::duration>("duration")
      .field<&ParticleSystem::lifetime>("lifetime")
      .field<&ParticleSystem::loop>("loop")
      .field<&ParticleSystem::playOnEnable>("playOnEnable")
      .field<&ParticleSystem::scaling>("scaling")
      .property<&ParticleSystem::isPlaying>("isPlaying")
      .property<&ParticleSystem::hasParticles>("hasParticles")
      .property<&ParticleSystem::time>("time")
      .method<&ParticleSystem::play>("play")
      .method<&ParticleSystem::stop>("stop")
      .method<&ParticleSystem::clear>("clear")
      .enumeration<ParticleSystem::Scaling>("Scaling");
}

void describe(Class<ParticleRenderer> c) {
  c.base<Renderer>().field<&ParticleRenderer::mode>("mode").enumeration<ParticleRenderer::Mode>("Mode");
}

}  // namespace engine
