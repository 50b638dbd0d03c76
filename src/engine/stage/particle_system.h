#pragma once
#include "engine/space/renderer.h"

namespace engine {

// Knows whether it sends out particles and whether any are left, not where they fly. It begins anew whenever its node
// is switched on.
class ParticleSystem : public Component {
 public:
  enum class Scaling { hierarchy, local, shape };  // whose scale the particles follow

  float duration = 5;  // game seconds for which it sends
  float lifetime = 5;  // of each particle
  bool loop = true;
  bool playOnEnable = true;
  Scaling scaling = Scaling::local;

  void play();   // from its beginning, unless it plays already
  void stop();   // what is in the air lives on
  void clear();  // what is in the air is gone
  bool isPlaying() const;
  bool hasParticles() const;
  float time() const;  // since it began; 0 while it doesn't play

  void onEnable() override;
  void onDisable() override;

 private:
  double sendsUntil() const;

  // The game times of the last play, stop and clear.
  double began_ = 0, stopped_ = 0, cleared_ = 0;
};

class ParticleRenderer : public Renderer {
 public:
  enum class Mode { billboard, stretch, horizontalBillboard, verticalBillboard, mesh };
  Mode mode = Mode::billboard;
};

void describe(Class<ParticleSystem> c);
void describe(Class<ParticleRenderer> c);

}  // namespace engine
