#include "engine/input.h"

#include <utility>

namespace engine {

void Input::press(Key key) {
  if (!held_.insert(key).second) return;
  newForStep_.insert(key);
  newForFrame_.insert(key);
}

void Input::beginStep() { wentDown_ = std::exchange(newForStep_, {}); }

void Input::beginFrame() {
  wentDown_ = std::exchange(newForFrame_, {});
  touches_ = std::exchange(arriving_, {});
}

void Input::endFrame() { wentDown_.clear(); }

}  // namespace engine
