#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/scenes/layer.h"

namespace engine {

// A place in the scene tree: it has a name, a position among its parent's children, components and children of its
// own. Its parent owns it; the scenes own the roots (see scenes.h, where new nodes come from).
class Node final : public Object {
 public:
  static constexpr std::string_view defaultName = "New Node";
  static constexpr int deepest = 500;  // of the tree, in nodes

  using Nodes = std::list<std::unique_ptr<Node>>;  // each leaves at once, however many siblings it has

  std::string name;
  Layer layer;

  // ---- the tree

  Node* parent() const { return parent_.get(); }
  // Null: becomes a root. Where it can't hang, below itself for one, it stays where it is, and the log says so.
  void setParent(Node* parent, bool keepWorldPlace = true);
  const Nodes& children() const { return children_; }
  std::vector<Ref<Node>> childrenNow() const;  // a copy, for calls that may add and end some
  Node& addChild(std::string name = std::string(defaultName));
  size_t siblingIndex() const;
  void setSiblingIndex(size_t index);
  // By name or by names joined with "/", also when switched off; "" is this node. Null when missing.
  Node* child(std::string_view path) const;
  bool isBelow(const Node& other) const;  // also true for the node itself

  // ---- switched on and off

  bool active() const { return active_; }  // its own switch
  bool activeInHierarchy() const { return activeInHierarchy_; }
  void setActive(bool active);

  // ---- place, in its parent's space and in the world

  const glm::vec3& position() const { return position_; }
  void setPosition(glm::vec3 position) { position_ = position; }
  const glm::vec3& scale() const { return scale_; }
  void setScale(glm::vec3 scale) { scale_ = scale; }
  // Degrees, kept as written. They turn around z first, then x, then y.
  const glm::vec3& angles() const { return angles_; }
  void setAngles(glm::vec3 angles) { angles_ = angles; }
  glm::quat rotation() const;
  void setRotation(const glm::quat& rotation);
  void resetPlace() { position_ = angles_ = glm::vec3(0), scale_ = glm::vec3(1); }  // to that of its parent

  glm::vec3 worldPosition() const;
  void setWorldPosition(glm::vec3 position);
  glm::quat worldRotation() const;
  void setWorldRotation(const glm::quat& rotation);
  glm::vec3 worldAngles() const;
  void setWorldAngles(glm::vec3 angles);
  glm::vec3 forward() const { return worldRotation() * glm::vec3(0, 0, 1); }
  void lookAt(glm::vec3 point, glm::vec3 up = {0, 1, 0});  // turns `forward` to a point of the world
  glm::vec3 worldScale() const;
  glm::vec3 toWorld(glm::vec3 point) const;  // a point in this node's space
  glm::vec3 toLocal(glm::vec3 point) const;
  glm::mat4 toParent() const;  // takes points of this node's space to its parent's

  // ---- components

  template <std::derived_from<Component> T>
  T& add() {
    return static_cast<T&>(add(componentType<T>()));
  }
  Component& add(const ComponentType& type);
  // Null, and an error in the log, when no component class is known by this name.
  Component* add(std::string_view className);
  template <class T>  // a component class, or a base or interface of some
  T* get() const {
    for (auto& component : components_) {
      if (auto* wanted = dynamic_cast<T*>(component.get())) return wanted;
    }
    return nullptr;
  }
  template <class T>  // on this node or the nearest one above it
  T* getAbove() const {
    for (const Node* node = this; node; node = node->parent()) {
      if (T* wanted = node->get<T>()) return wanted;
    }
    return nullptr;
  }
  // All on this node and below it, in the order of the tree.
  template <class T>
  std::vector<T*> getBelow(bool alsoOff = false) const {
    std::vector<T*> all;
    collect(all, alsoOff);
    return all;
  }
  template <std::derived_from<Component> T>
  T& getOrAdd() {
    T* present = get<T>();
    return present ? *present : add<T>();
  }
  Component* get(std::string_view className) const;
  void moveBehindOthers(Component& component);  // listeners hear of touches in the order of the components
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

  // ---- its end

  void surviveSceneLoads() { root().survives_ = true; }  // together with the whole tree to which it belongs
  bool survivesSceneLoads() const { return root().survives_; }
  // Ends the node, and all below it, for everyone at once. The last calls come at the end of the frame, or inside
  // destroyNow; during them everything here can be reached again.
  void destroy();
  void destroyNow();

 private:
  friend class Component;
  friend class Scenes;
  Node& root() const;
  int levelsAbove() const;
  int levelsBelow() const;
  Nodes& siblings() const;
  static Node& appendedTo(Nodes& nodes);  // a new one
  void refreshActive();
  void tellParentChange();
  template <class T>
  void collect(std::vector<T*>& all, bool alsoOff) const {
    if (!alsoOff && !activeInHierarchy_) return;
    for (auto& component : components_) {
      if (auto* wanted = dynamic_cast<T*>(component.get())) all.push_back(wanted);
    }
    for (auto& child : children_) child->collect(all, alsoOff);
  }
  void askedToEnd();
  void setReachableBelow(bool reachable);
  void lastCalls();

  Ref<Node> parent_;
  Nodes children_;
  Nodes::iterator place_;  // among its siblings, or among those that wait for their last calls
  std::vector<std::unique_ptr<Component>> components_;
  glm::vec3 position_{0}, angles_{0}, scale_{1};
  bool asked_ = false;    // whether its end has been asked for
  bool waiting_ = false;  // for its last calls, unless they come with its parent's
  bool over_ = false;     // it has had them: what a running call still puts here never begins
  bool active_ = true;
  bool activeInHierarchy_ = false;
  bool survives_ = false;
};

void describe(Class<Node> c);

}  // namespace engine
