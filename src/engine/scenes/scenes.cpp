/*
 * Keeps the root nodes and drives components through each frame. The step and frame calls go over
 * lists of raw pointers that schedule fills, after new components have started; routines and later
 * calls follow within frame. What waits to end gets its last calls in endFrame, which then takes
 * ended components out of the lists and only after that frees the objects. Lists may grow during
 * calls, so the loops that make them go by index.
 */
#include "engine/scenes/scenes.h"

#include <algorithm>

#include "engine/frame/time.h"
#include "engine/log.h"

namespace engine {
namespace {

// Searches depth first and skips nodes that are off. For "window/title" a node named "window" may
// match at whatever depth; if "title" is missing or off below it, the search goes on.
Node* findBelow(const Node::Nodes& nodes, std::string_view path) {
  size_t slash = path.find('/');
  for (auto& node : nodes) {
    if (!node->active()) continue;
    if (node->name == path.substr(0, slash)) {
      if (slash == std::string_view::npos) return node.get();
      if (Node* found = node->child(path.substr(slash + 1)); found && found->activeInHierarchy()) return found;
    }
    if (Node* found = findBelow(node->children(), path)) return found;
  }
  return nullptr;
}

}  // namespace

Node& Scenes::make(std::string name) {
  Node& node = Node::appendedTo(roots_);
  node.name = std::move(name);
  node.activeInHierarchy_ = true;
  return node;
}

Node* Scenes::find(std::string_view path) const { return findBelow(roots_, path); }

void Scenes::leaveScene() {
  for (auto next = roots_.begin(); next != roots_.end();) {
    // Moves on before destroy, which may take the root out of the list.
    Node& root = **next++;
    if (!root.survives_) root.destroy();
  }
}

void Scenes::retire(std::unique_ptr<Object> object) {
  // References read empty at once, but the object lives until endFrame, so a call still running on
  // it can finish.
  object->end();
  retired_.push_back(std::move(object));
}

// ---- the frame

void Scenes::schedule(Component& component, const ComponentType& type) {
  if (type.steps) steps_[int(type.order)].push_back(&component);
  if (type.frames) frames_.push_back(&component);
  if (type.lateFrames) lateFrames_.push_back(&component);
}

// Also those that are made while others start. Whoever is off again by then waits for the next time that it is on.
void Scenes::startNew() {
  for (size_t i = 0; i < toStart_.size(); ++i) {
    Component& component = *toStart_[i];
    if (!component.running() || component.started_) continue;
    // Set before the call, so that a component listed twice starts once.
    component.started_ = true;
    component.call<&Component::onStart>("onStart");
  }
  toStart_.clear();
}

// Those that are made meanwhile wait for the next round.
template <auto Method>
void Scenes::callEach(const std::vector<Component*>& components, const char* place) {
  for (size_t i = 0, count = components.size(); i < count; ++i) {
    Component& component = *components[i];
    if (component.running() && component.started_) component.call<Method>(place);
  }
}

void Scenes::fixedStep() {
  startNew();
  for (auto& components : steps_) callEach<&Component::onFixedStep>(components, "onFixedStep");
}

void Scenes::frame() {
  startNew();
  callEach<&Component::onFrame>(frames_, "onFrame");
  stepRoutines();
  makeLaterCalls();
}

void Scenes::lateFrame() {
  startNew();
  callEach<&Component::onLateFrame>(lateFrames_, "onLateFrame");
}

void Scenes::stepRoutines() {
  for (size_t i = 0, count = routines_.size(); i < count; ++i) {
    // Taken out first, as a routine may start others and the growing list then moves its entries.
    Ref<Component> owner = routines_[i].owner;
    RunningRoutine& routine = *routines_[i].routine;
    if (owner && !routine.ended()) owner->callGuarded("A routine", [&] { routine.step(); });
  }
  std::erase_if(routines_, [](auto& running) { return !running.owner || running.routine->ended(); });
}

void Scenes::makeLaterCalls() {
  double now = the<Time>().game;
  for (size_t i = 0, count = laterCalls_.size(); i < count; ++i) {
    if (laterCalls_[i].due > now || !laterCalls_[i].owner) continue;
    LaterCall call = laterCalls_[i];  // the list may grow while it runs
    if (call.period > 0) {
      // With due 10 and period 1: at 10.3 the next call is due at 11; at 15 it is due at 15, so
      // the next round calls once and the other missed turns are dropped.
      laterCalls_[i].due = std::max(call.due + call.period, now);
    } else {
      laterCalls_[i].callback = nullptr;
    }
    call.owner->callGuarded("A later call", [&] { call.callback(); });
  }
  std::erase_if(laterCalls_, [](auto& call) { return !call.owner || !call.callback; });
}

void Scenes::endFrame() {
  // Emptied before the last calls, so that what these ask to end gathers in fresh lists.
  auto retired = std::exchange(retired_, {});
  auto nodes = std::exchange(endingNodes_, {});
  auto components = std::exchange(endingComponents_, {});
  for (auto& node : nodes) node->waiting_ = false;
  for (auto& component : components) component->lastCalls();
  for (auto& node : nodes) node->lastCalls();
  std::move(components.begin(), components.end(), std::back_inserter(endedComponents_));
  // Splicing keeps each node's place_ iterator valid.
  endedNodes_.splice(endedNodes_.end(), nodes);
  // What the last calls asked to end waits for the next frame, and may refer to what ended now.
  if (!endingNodes_.empty() || !endingComponents_.empty() || (endedNodes_.empty() && endedComponents_.empty())) return;
  // The lists must let go of ended components before these are freed, since the check itself reads
  // them.
  forgetEnded();
  endedComponents_.clear();
  endedNodes_.clear();
}

void Scenes::forgetEnded() {
  auto ended = [](Component* component) { return component->ended(); };
  for (auto& components : steps_) std::erase_if(components, ended);
  std::erase_if(frames_, ended);
  std::erase_if(lateFrames_, ended);
  std::erase_if(toStart_, ended);
  std::erase_if(routines_, [](auto& running) { return !running.owner; });
}

// ---- what concerns everybody

template <auto Method, class... Args>
void Scenes::tellAll(const char* place, Args... args) {
  // Collected first, because a call may add or end nodes; a component that ended meanwhile reads
  // empty and is skipped.
  std::vector<Ref<Component>> all;
  auto collect = [&](auto& self, const Node::Nodes& nodes) -> void {
    for (auto& node : nodes) {
      for (auto& component : node->components()) {
        if (component->created_) all.emplace_back(component.get());
      }
      self(self, node->children());
    }
  };
  collect(collect, roots_);
  for (auto& component : all) {
    if (component) component->callGuarded(place, [&] { (component.get()->*Method)(args...); });
  }
}

void Scenes::tellFocus(bool focused) { tellAll<&Component::onFocus>("onFocus", focused); }
void Scenes::tellPause(bool paused) { tellAll<&Component::onPause>("onPause", paused); }

void Scenes::beforeEnd() {
  // Comes before the roots are destroyed, while components can still reach each other.
  tellAll<&Component::onQuit>("onQuit");
  while (!roots_.empty()) roots_.front()->destroyNow();
  endFrame();
}

}  // namespace engine
