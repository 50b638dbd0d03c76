#include "engine/frame/input.h"

#include <algorithm>

#include "engine/classes/class.h"

namespace engine {

void Input::press(Key key) {
  if (!held_.insert(key).second) return;
  newForStep_.insert(key);
  newForFrame_.insert(key);
}

void Input::update() {
  typed_ = std::exchange(arrivingText_, {});
  mouseMoved_ = std::exchange(newMouseMove_, false);
  std::erase_if(touches_, [](Touch& touch) { return touch.phase == Touch::lifted || touch.phase == Touch::cancelled; });
  for (Touch& touch : touches_) touch.phase = Touch::resting, touch.delta = {0, 0};

  // What would be a second phase waits for the next frame. Moves in a row are one.
  std::vector<Touch> waiting;
  for (const Touch& news : arriving_) {
    auto same = [&](const Touch& touch) { return touch.finger == news.finger; };
    auto known = std::find_if(touches_.begin(), touches_.end(), same);
    bool isNew = news.phase == Touch::began;
    if (std::any_of(waiting.begin(), waiting.end(), same)) {
      waiting.push_back(news);
    } else if (known == touches_.end()) {
      if (isNew) touches_.push_back(news);
    } else if (known->phase == Touch::resting || (known->phase == Touch::moved && news.phase == Touch::moved)) {
      known->delta += news.position - known->position;
      known->position = news.position;
      known->phase = isNew ? Touch::moved : news.phase;
    } else {
      waiting.push_back(news);
    }
  }
  arriving_ = std::move(waiting);
  if (!touches_.empty()) pointer_ = touches_.back().position;
}

void Input::beginStep() { wentDown_ = std::exchange(newForStep_, {}); }
void Input::beginFrame() { wentDown_ = std::exchange(newForFrame_, {}); }
void Input::endFrame() { wentDown_.clear(); }

namespace {

Value::List touchesForScripts(const Input& input) {
  Value::List touches;
  for (const Touch& touch : input.touches()) {
    touches.push_back(
        Table{{"phase", touch.phase}, {"finger", touch.finger}, {"position", touch.position}, {"delta", touch.delta}});
  }
  return touches;
}

}  // namespace

void describe(Class<Input> c) {
  c.method<&Input::isHeld>("isHeld")
      .method<&Input::wentDown>("wentDown")
      .property<&touchesForScripts>("touches")
      .property<&Input::pointer>("pointer")
      .property<&Input::typed>("typed")
      .enumeration<Touch::Phase>("Phase");
}

}  // namespace engine
