#pragma once
#include "engine/scenes/component.h"

namespace client {

// Measures the frame rate once a second, and asks the scripts to present less when the game has been slow for a while.
// It works only while the player's settings allow that.
class FpsControl : public Component {
 public:
  void onStart() override;
  void onEnable() override { measureAnew(); }
  void onPause(bool) override { measureAnew(); }
  void onFrame() override;

 private:
  // A stretch of time, and how many of its measurements were slow.
  struct Window {
    bool endsSlow(double now);  // true at the end of a window that had too many; the next one begins then
    double seconds;
    int tooMany;
    double begin = 0;
    int count = 0;
  };
  void measureAnew();
  static void askForLess(int level);

  double measuredSince_ = 0;
  int frames_ = 0;
  Window low_{.seconds = 8, .tooMany = 6}, middle_{.seconds = 30, .tooMany = 20};
};

}  // namespace client
