#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/values/value.h"

namespace engine {

// Plays the clip that belongs to the integer "action", in game time. It moves no bones, but calls the clip's events:
// methods that the components of its node describe under these names. While it or its node is off, it waits.
//
//   {"class": "Animator", "clips": {
//     "0": {"state": "wait", "length": 2, "loop": true},
//     "2": {"state": "attack", "length": 0.8, "events": [{"time": 0.3, "method": "OnAttack", "argument": …}]}}}
class Animator : public Component {
 public:
  struct Event {
    float time;
    std::string method;
    Value argument = {};
  };
  struct Clip {
    std::string state;
    float length = 0;  // seconds
    bool loop = false;
    std::vector<Event> events = {};
  };
  using Clips = std::map<int, Clip>;  // by action

  std::string templateFile;  // for the log

  const Clips& clips() const;
  void setClips(Clips clips);  // also starts the present action's clip

  int action() const { return action_; }
  // Starts the action's clip; the events that were left of the old clip are dropped. Setting the present action again
  // changes nothing, and an action without a clip lets the old clip go on.
  void setAction(int action);
  void restart();                          // the action's clip, from its beginning
  bool jumpToEnd(std::string_view state);  // calls no events; false when no clip has this name

  float speed() const { return speed_; }
  void setSpeed(float speed);  // 0 or more

  std::string_view state() const { return clip_ ? std::string_view(clip_->state) : ""; }
  float time() const { return float(time_); }  // seconds into the clip
  float progress() const;                      // the same from 0 to 1

  void onFrame() override;

 private:
  void play(const Clip& clip);
  void advanceTo(double time);
  void call(const Event& event);
  void complainOnce(const std::string& fault) const;

  std::shared_ptr<const Clips> clips_;  // shared with a running event, which may replace them
  const Clip* clip_ = nullptr;
  int action_ = 0;
  float speed_ = 1;
  double time_ = 0;
  double quietUntil_ = 0;  // nothing happens in the clip before this time
  size_t nextEvent_ = 0;
  unsigned plays_ = 0;  // counts the clips started, to notice when an event has started another
};

void describe(Class<Animator> c);

}  // namespace engine
