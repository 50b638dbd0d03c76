#include "engine/stage/animator.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/classes/classes.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/texts/number_text.h"

namespace engine {
namespace {

constexpr double rounding = 1e-6;  // three frames of 0.1 s reach an event at 0.3 s
constexpr int mostLapsInAFrame = 100;

// A model is shown many times, and its faults are the same each time.
struct AnimatorComplaints {
  std::set<std::string> made;
};

}  // namespace

void Animator::complainOnce(const std::string& fault) const {
  std::string line =
      fmt::format("The animator of \"{}\": {}", templateFile.empty() ? node().name : templateFile, fault);
  if (the<AnimatorComplaints>().made.insert(line).second) logError("{}", line);
}

// ---- what it plays

const Animator::Clips& Animator::clips() const {
  static const Clips none;
  return clips_ ? *clips_ : none;
}

void Animator::setClips(Clips clips) {
  for (auto& [action, clip] : clips) {
    if (!std::isfinite(clip.length) || clip.length < 0 || (clip.length == 0 && clip.loop)) {
      complainOnce(fmt::format("the clip \"{}\" needs a length", clip.state));
      clip.length = 0;
      clip.loop = false;
    }
    for (Event& event : clip.events) event.time = event.time > 0 ? std::min(event.time, clip.length) : 0;
    std::stable_sort(clip.events.begin(), clip.events.end(), [](auto& a, auto& b) { return a.time < b.time; });
  }
  clips_ = std::make_shared<const Clips>(std::move(clips));
  clip_ = nullptr;
  ++plays_;
  restart();
}

void Animator::setAction(int action) {
  if (std::exchange(action_, action) == action) return;
  if (clips_ && !clips_->contains(action)) complainOnce(fmt::format("there is no clip for the action {}", action));
  restart();
}

void Animator::restart() {
  auto found = clips().find(action_);
  if (found != clips().end()) play(found->second);
}

bool Animator::jumpToEnd(std::string_view state) {
  for (auto& [action, clip] : clips()) {
    if (clip.state != state) continue;
    play(clip);
    time_ = clip.length;
    nextEvent_ = clip.events.size();
    return true;
  }
  return false;
}

void Animator::play(const Clip& clip) {
  clip_ = &clip;
  time_ = quietUntil_ = 0;
  nextEvent_ = 0;
  ++plays_;
}

void Animator::setSpeed(float speed) {
  if (std::isfinite(speed) && speed >= 0) {
    speed_ = speed;
  } else {
    complainOnce(fmt::format("{} is no speed", speed));
  }
}

float Animator::progress() const {
  if (!clip_) return 0;
  return clip_->length > 0 ? float(time_ / clip_->length) : 1;
}

// ---- time passes

void Animator::onFrame() {
  double passed = double(the<Time>().delta) * speed_;
  if (time_ + passed < quietUntil_) {
    time_ += passed;
  } else if (clip_ && passed > 0) {
    advanceTo(time_ + passed);
  }
}

void Animator::advanceTo(double time) {
  const auto kept = clips_;
  const Clip& clip = *clip_;
  const unsigned play = plays_;
  for (int lap = 1;; ++lap) {
    while (nextEvent_ < clip.events.size() && clip.events[nextEvent_].time <= time + rounding) {
      const Event& event = clip.events[nextEvent_++];
      time_ = event.time;
      call(event);
      if (plays_ != play || !running()) return;
    }
    if (!clip.loop || time < clip.length) break;
    time = lap < mostLapsInAFrame ? time - clip.length : std::fmod(time, clip.length);
    nextEvent_ = 0;
    quietUntil_ = 0;
    if (lap >= mostLapsInAFrame) break;
  }
  time_ = std::min<double>(time, clip.length);
  quietUntil_ = (nextEvent_ < clip.events.size() ? clip.events[nextEvent_].time : clip.length) - rounding;
}

void Animator::call(const Event& event) {
  std::vector<std::pair<Ref<Component>, const ClassInfo::Member*>> receivers;
  for (auto& component : node().components()) {
    auto* info = the<Classes>().of(*component);
    auto* method = info ? info->find(event.method) : nullptr;
    if (method && !method->forms.empty()) receivers.emplace_back(component.get(), method);
  }
  if (receivers.empty()) complainOnce(fmt::format("nobody has a method \"{}\"", event.method));
  for (auto& receiver : receivers) {
    if (!receiver.first) continue;
    Value arguments[ClassInfo::mostParameters]{event.argument};
    guarded(event.method, [&] { receiver.second->call(receiver.first.get(), arguments, !event.argument.isNone()); });
  }
}

// ---- for scripts and templates

namespace {

void setStoredClips(Animator& animator, const Table& stored) {
  Animator::Clips clips;
  for (auto& [key, row] : stored) {
    auto action = numberIn<int>(key);
    if (!action) throw std::invalid_argument(fmt::format("\"{}\" is no action", key));
    Animator::Clip& clip = clips[*action];
    clip = {row["state"].as<std::string>(), row["length"].to<float>().value_or(0),
            row["loop"].to<bool>().value_or(false)};
    for (const Value& event : row["events"].as<Value::List>()) {
      clip.events.push_back({event["time"].as<float>(), event["method"].as<std::string>(), event["argument"]});
    }
  }
  animator.setClips(std::move(clips));
}

Table storedClips(const Animator& animator) {
  Table stored;
  for (auto& [action, clip] : animator.clips()) {
    Value::List events;
    for (auto& event : clip.events) {
      events.push_back(Table{{"time", event.time}, {"method", event.method}, {"argument", event.argument}});
    }
    stored[std::to_string(action)] =
        Table{{"state", clip.state}, {"length", clip.length}, {"loop", clip.loop}, {"events", std::move(events)}};
  }
  return stored;
}

}  // namespace

void describe(Class<Animator> c) {
  c.base<Component>()
      .field<&Animator::templateFile>("templateFile")
      .property<&storedClips, &setStoredClips>("clips")
      .property<&Animator::action, &Animator::setAction>("action")
      .property<&Animator::speed, &Animator::setSpeed>("speed")
      .property<&Animator::state>("state")
      .property<&Animator::time>("time")
      .property<&Animator::progress>("progress")
      .method<&Animator::restart>("restart")
      .method<&Animator::jumpToEnd>("jumpToEnd");
}

}  // namespace engine
