#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/services.h"
#include "engine/scenes/node.h"

namespace engine {

// All loaded nodes, and the order in which their components are called.
class Scenes {
 public:
  Node& make(std::string name = std::string(Node::defaultName));  // a new root
  const Node::Nodes& roots() const { return roots_; }
  // By name, or by names joined with "/" from a root on. Only nodes that are on; null when missing.
  Node* find(std::string_view path) const;
  // Ends every root that does not survive.
  void leaveScene();
  // Ends any other object in which code may still be running: it is freed at the end of the frame.
  void retire(std::unique_ptr<Object> object);

  // ---- what the main loop calls, in this order

  void startNew();  // calls `onStart`; the calls below begin with it
  void fixedStep();
  void frame();
  void lateFrame();
  void endFrame();  // the last calls of everything that was asked to end

  void tellFocus(bool focused);
  void tellPause(bool paused);
  // Tells everyone that the application ends, then ends all nodes. The other services still stand.
  void beforeEnd();

 private:
  friend class Component;
  friend class Node;
  struct LaterCall {
    Ref<Component> owner;
    Callback<void()> callback;
    double due, period;
  };
  struct OwnedRoutine {
    Ref<Component> owner;
    std::unique_ptr<RunningRoutine> routine;
  };
  void schedule(Component& component, const ComponentType& type);
  template <auto Method>
  void callEach(const std::vector<Component*>& components, const char* place);
  template <auto Method, class... Args>
  void tellAll(const char* place, Args... args);
  void stepRoutines();
  void makeLaterCalls();
  void forgetEnded();

  Node::Nodes roots_;
  // The components that want each of the calls. Those that have ended leave the lists before they are freed.
  std::vector<Component*> steps_[3], frames_, lateFrames_, toStart_;
  std::vector<OwnedRoutine> routines_;
  std::vector<LaterCall> laterCalls_;
  // What was asked to end waits here for its last calls, and is then kept until the frame's end, as code may be running
  // inside it.
  Node::Nodes endingNodes_, endedNodes_;
  std::vector<std::unique_ptr<Component>> endingComponents_, endedComponents_;
  std::vector<std::unique_ptr<Object>> retired_;
};

// A new node below a parent, or a new root, as `build` makes it. When that throws, nothing of it stays.
template <std::invocable<Node&> Build>
Node& makeNode(Node* parent, Build&& build) {
  Node& node = parent ? parent->addChild() : the<Scenes>().make();
  try {
    build(node);
  } catch (...) {
    node.destroy();
    throw;
  }
  return node;
}

}  // namespace engine
