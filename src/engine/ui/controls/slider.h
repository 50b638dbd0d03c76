#pragma once
#include "engine/ui/controls/progress_bar.h"

namespace engine {

// A bar whose value fingers change, on its background, foreground or thumb.
class Slider : public ProgressBar {
 public:
  Callbacks<> onDragFinished;

  void onStart() override;

 protected:
  virtual float valueAt(float place) const { return place; }  // from 0 to 1 along the direction

 private:
  void follow();  // takes the value from where the finger is
};

void describe(Class<Slider> c);

}  // namespace engine
