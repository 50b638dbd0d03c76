// What the server lays on the ground at a point. Without an owner they turn with the own player.
#pragma once
#include "combat/effects/base_effect.h"

namespace client {

struct BaseBuffData {
  int id = 0;          // of this one
  int src_id = 0;      // of its effect
  float x = 0, y = 0;  // world x and z
};

// Stays until the server takes it away. Meanwhile it is in the manager's `BufArr`.
class BaseBuff : public BaseEffect {
 public:
  using BaseEffect::BaseEffect;

  int id = 0;

 private:
  void begin() override;
  bool place(Node& node) override;
  void leave() override;
};

// Plays once: for its lifetime or, without one, until its animation has ended.
class SkillBuff : public BaseEffect {
 public:
  using BaseEffect::BaseEffect;

  int id = 0;

 private:
  void begin() override;
  bool place(Node& node) override;
  void leave() override;
  void onFrameTimer();
};

}  // namespace client
