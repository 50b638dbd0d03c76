#pragma once
#include "combat/effects/base_effect.h"
#include "paths/line_generator.h"

namespace client {

class AttackVO;

// A projectile. It flies from its owner to where its target stood, perhaps back again like a hook, and then has its
// attack's targets hit. Its model may come on the way, or never.
class ArrowEffect : public BaseEffect {
 public:
  ArrowEffect(std::string eId, float move_speed);  // cells a second

  std::shared_ptr<AttackVO> vo;

 private:
  void begin() override;
  bool place(Node& node) override;
  void leave() override;

  void onFrameTimer();
  bool PullBackTheClaw();
  void terminate();

  const float cellsPerTick_;
  LineGenerator line_;
  glm::vec2 place_{0};
  bool pullBack_ = false;
};

}  // namespace client
