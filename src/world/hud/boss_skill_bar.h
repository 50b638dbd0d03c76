#pragma once
#include "engine/scenes/component.h"

namespace engine {
class Sprite;
}

namespace client {

// Fills while a boss prepares a skill, and then removes itself. There is one at most, on the main user interface.
class BossSkillBar : public Component {
 public:
  static BossSkillBar& getInstance();  // made when there is none
  static BossSkillBar* instance();

  // Fills the bar anew, from its first frame on: in `time` seconds or, when that is 0, in steps. These are slow for a
  // `t` of 10.
  void start(int t, int time);
  void stop();
  void Finsh() { stop(); }
  void CountDown() {}

  Ref<Sprite> skillBarBg, skillBarFg;

  void onStart() override;

 private:
  static constexpr int fullWidth = 166;
  bool isSlow() const { return total_ == 10; }
  void progress();

  int total_ = 3;
  int time_ = 0;
  int width_ = 1;  // of a bar that fills in steps: a sprite has a least width of its own
};

}  // namespace client
