/*
 * Keeps the tree of nodes: ownership, switches, places and the end of a subtree. Nodes own their
 * children and components, while roots belong to Scenes. Places are stored relative to the parent,
 * and world values are worked out on request by walking up. The active state is stored too:
 * refreshActive() pushes a change down the tree, and components answer it with calls to client
 * code. destroy() marks a subtree and hands it to Scenes; lastCalls() makes its final calls. As
 * client code may change the tree, loops that call it run over copies or by index.
 */
#include "engine/scenes/node.h"

#include <algorithm>
#include <memory_resource>
#include <stdexcept>

#include "engine/classes/classes.h"
#include "engine/log.h"
#include "engine/scenes/node_copy.h"
#include "engine/scenes/rotation.h"
#include "engine/scenes/scenes.h"
#include "engine/scenes/template_asset.h"

namespace engine {
namespace {

// Quaternions of unturned nodes are frequent and cheap to spot.
bool unturned(const glm::vec3& angles) { return angles == glm::vec3(0); }

// An axis scaled to 0 has no way back, so it yields 0 instead of infinity.
float quotient(float a, float b) { return b == 0 ? 0 : a / b; }
glm::vec3 quotient(glm::vec3 a, glm::vec3 b) { return {quotient(a.x, b.x), quotient(a.y, b.y), quotient(a.z, b.z)}; }

// Over a copy: the calls may add, remove and switch anything, the owner included. Effects are switched all the time, so
// the copy of a short list stays on the stack.
void eachNow(const auto& owned, auto&& call) {
  using Held = Ref<std::remove_reference_t<decltype(*owned.front())>>;
  // Room for eight refs, taken in one piece by the reserve below. For nine, the resource gets its
  // memory from the heap.
  alignas(Held) std::byte room[8 * sizeof(Held)];
  std::pmr::monotonic_buffer_resource memory(room, sizeof room);
  std::pmr::vector<Held> copy(&memory);
  copy.reserve(owned.size());
  for (auto& each : owned) copy.emplace_back(each.get());
  for (auto& each : copy) {
    // Skips what an earlier call has ended.
    if (each) call(*each);
  }
}

}  // namespace

// ---- the tree

Node& Node::root() const {
  const Node* node = this;
  while (node->parent()) node = node->parent();
  return const_cast<Node&>(*node);
}

// The list that holds this node as long as its end has not been asked for.
Node::Nodes& Node::siblings() const { return parent() ? parent()->children_ : the<Scenes>().roots_; }

Node& Node::appendedTo(Nodes& nodes) {
  Node& node = *nodes.emplace_back(std::make_unique<Node>());
  // A list iterator stays valid when splice moves its element to another list. So a node can
  // change parent, order or owner without a search and without moving in memory.
  node.place_ = std::prev(nodes.end());
  return node;
}

// Refs instead of pointers, so that the caller can notice a child that ends meanwhile.
std::vector<Ref<Node>> Node::childrenNow() const {
  std::vector<Ref<Node>> nodes;
  nodes.reserve(children_.size());
  for (auto& child : children_) nodes.emplace_back(child.get());
  return nodes;
}

int Node::levelsAbove() const {
  int levels = 0;
  for (const Node* node = parent(); node; node = node->parent()) ++levels;
  return levels;
}

int Node::levelsBelow() const {
  int levels = 0;
  for (auto& child : children_) levels = std::max(levels, child->levelsBelow() + 1);
  return levels;
}

Node& Node::addChild(std::string childName) {
  // The left side is the level of the new child, with roots at 0. The limit also bounds the
  // methods that call themselves down the tree.
  if (levelsAbove() + 1 >= deepest) throw std::length_error("too many nodes within each other");
  Node& result = appendedTo(children_);
  result.name = std::move(childName);
  result.layer = layer;
  result.parent_ = this;
  result.activeInHierarchy_ = activeInHierarchy_;
  // The last calls of this node are over, so the child is born ended and nothing begins on it.
  if (over_) {
    result.asked_ = result.over_ = true;
    result.end();
  }
  return result;
}

void Node::setParent(Node* parent, bool keepWorldPlace) {
  if (asked_ || parent == this->parent()) return;
  if (parent && parent->isBelow(*this)) {
    logError("\"{}\" can't hang on \"{}\", which is below it", name, parent->name);
    return;
  }
  // The deepest node below this one counts: hanging a node with two levels below it on a root
  // needs level 3.
  if (parent && parent->levelsAbove() + 1 + levelsBelow() >= deepest) {
    logError("\"{}\" can't hang on \"{}\": too many nodes within each other", name, parent->name);
    return;
  }
  if (parent && parent->over_) return destroy();
  // Read before the move, as these values go through the old parent.
  glm::vec3 position = worldPosition(), scale = worldScale();
  glm::quat rotation = worldRotation(), oldTurn = parent_ ? parent_->worldRotation() : rotationBy({});
  Nodes& before = siblings();
  parent_ = parent;
  // siblings() follows parent_, so it now means the new list; the old one had to be fetched
  // before.
  siblings().splice(siblings().end(), before, place_);
  if (keepWorldPlace) {
    setWorldPosition(position);
    // When the parents are turned alike, the angles stay untouched: the way through a quaternion
    // can give other angles for the same turn.
    if (oldTurn != (parent ? parent->worldRotation() : rotationBy({}))) setWorldRotation(rotation);
    // A world scale of 6 under a parent of world scale 3 becomes 2.
    setScale(parent ? quotient(scale, parent->worldScale()) : scale);
  }
  // Switches first, so that onParentChange finds the components as the new parent leaves them.
  refreshActive();
  tellParentChange();
}

void Node::tellParentChange() {
  // By index, because a call may add a component and so move the vector's storage.
  for (size_t i = 0; i < components_.size(); ++i) {
    Component& component = *components_[i];
    if (component.created_) component.call<&Component::onParentChange>("onParentChange");
  }
  eachNow(children_, [](Node& child) { child.tellParentChange(); });
}

size_t Node::siblingIndex() const {
  const Nodes& all = siblings();
  size_t index = all.size();
  for (auto node = all.rbegin(); node != all.rend(); ++node) {  // from the end: the young go first
    --index;
    if (node->get() == this) return index;
  }
  return 0;  // it has ended
}

void Node::setSiblingIndex(size_t index) {
  if (asked_) return;
  Nodes& all = siblings();
  // Moved to the end first, so that the index counts among the others. With A B C, moving A to 1
  // gives B A C; an index of 9 is cut to 2 and leaves it last.
  all.splice(all.end(), all, place_);
  all.splice(std::next(all.begin(), std::min(index, all.size() - 1)), all, place_);
}

Node* Node::child(std::string_view path) const {
  // Also ends the recursion, so "a/" finds the same node as "a".
  if (path.empty()) return const_cast<Node*>(this);
  size_t slash = path.find('/');
  for (auto& node : children_) {
    if (node->name != path.substr(0, slash)) continue;
    if (slash == std::string_view::npos) return node.get();
    // When the rest of the path fails here, the search goes on with the next sibling of the same
    // name.
    if (Node* found = node->child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

// A node counts as below itself, which is how setParent() refuses to hang a node on itself.
bool Node::isBelow(const Node& other) const {
  for (const Node* node = this; node; node = node->parent()) {
    if (node == &other) return true;
  }
  return false;
}

// ---- switched on and off

void Node::setActive(bool active) {
  active_ = active;
  refreshActive();
}

void Node::refreshActive() {
  bool on = active_ && !asked_ && (!parent() || parent()->activeInHierarchy_);
  // Nothing changed for this node, so nothing below it has to change either.
  if (on == activeInHierarchy_) return;
  // Stored before the calls, as components and children read it. If a call switches the node back,
  // the inner round brings them up to date and the rest of this one finds nothing to do.
  activeInHierarchy_ = on;
  eachNow(components_, [](Component& component) { component.refresh(); });
  eachNow(children_, [](Node& child) { child.refreshActive(); });
}

// ---- place

glm::quat Node::rotation() const { return rotationBy(angles_); }
// Angles are what is stored; quaternions are made from them when needed.
void Node::setRotation(const glm::quat& rotation) { angles_ = anglesOf(rotation); }

// Scales, turns, then shifts, from this node up to the root. With scale 2 and position 3, an
// unturned root takes x = 1 to 5.
glm::vec3 Node::toWorld(glm::vec3 point) const {
  for (const Node* node = this; node; node = node->parent()) {
    point *= node->scale_;
    if (!unturned(node->angles_)) point = node->rotation() * point;
    point += node->position_;
  }
  return point;
}

// Undoes toWorld() in reverse: the outermost node first, and in each one shift, turn, scale. In
// the same example 5 goes back to (5 - 3) / 2 = 1.
glm::vec3 Node::toLocal(glm::vec3 point) const {
  if (parent()) point = parent()->toLocal(point);
  point -= position_;
  if (!unturned(angles_)) point = glm::inverse(rotation()) * point;
  return quotient(point, scale_);
}

glm::mat4 Node::toParent() const {
  glm::mat4 matrix = unturned(angles_) ? glm::mat4(1) : glm::mat4_cast(rotation());
  // Scaling the columns scales a point before it is turned, the same order as in toWorld().
  for (int i = 0; i < 3; ++i) matrix[i] *= scale_[i];
  matrix[3] = glm::vec4(position_, 1);
  return matrix;
}

glm::vec3 Node::worldPosition() const { return parent() ? parent()->toWorld(position_) : position_; }
// The position is measured in the parent's space, hence the parent's toLocal() and not this
// node's.
void Node::setWorldPosition(glm::vec3 position) { position_ = parent() ? parent()->toLocal(position) : position; }

glm::quat Node::worldRotation() const { return parent() ? parent()->worldRotation() * rotation() : rotation(); }
void Node::setWorldRotation(const glm::quat& rotation) {
  // World turn = parent's turn * own turn, so the parent's inverse goes on the left.
  setRotation(parent() ? glm::inverse(parent()->worldRotation()) * rotation : rotation);
}
// A root gives its angles as they are stored, without the way through a quaternion.
glm::vec3 Node::worldAngles() const { return parent() ? anglesOf(worldRotation()) : angles_; }
void Node::setWorldAngles(glm::vec3 angles) { parent() ? setWorldRotation(rotationBy(angles)) : setAngles(angles); }

void Node::lookAt(glm::vec3 point, glm::vec3 up) {
  // From the point itself there is no direction to look in, so the node keeps its turn.
  if (point != worldPosition()) setWorldRotation(rotationToward(point - worldPosition(), up));
}

// Multiplied axis by axis, without regard to turns between the levels.
glm::vec3 Node::worldScale() const {
  glm::vec3 scale = scale_;
  for (Node* node = parent(); node; node = node->parent()) scale *= node->scale_;
  return scale;
}

// ---- components

Component& Node::add(const ComponentType& type) {
  components_.push_back(type.make());
  Component& component = *components_.back();
  component.node_ = this;
  // On a node that was asked to end, the component starts out as asked too, so refresh() returns
  // at once and onCreate never comes.
  component.asked_ = asked_;
  if (over_) component.end();
  the<Scenes>().schedule(component, type);
  // May run onCreate and onEnable, so the node and the marks have to be set by now.
  component.refresh();
  return component;
}

Component* Node::add(std::string_view className) {
  auto* info = the<Classes>().find(className);
  // A class that exists but is no component class ends up in the log as well.
  if (info && info->component) return &add(*info->component);
  logError("There is no component class \"{}\" for \"{}\"", className, name);
  return nullptr;
}

void Node::moveBehindOthers(Component& component) {
  auto place = std::ranges::find(components_, &component, &std::unique_ptr<Component>::get);
  // Rotating by one keeps the order of the others: A B C becomes B C A when A is moved.
  if (place != components_.end()) std::rotate(place, place + 1, components_.end());
}

Component* Node::get(std::string_view className) const {
  auto* info = the<Classes>().find(className);
  // Unlike add(), asking for an unknown class is not logged.
  if (!info || !info->isClassOf) return nullptr;
  for (auto& component : components_) {
    if (info->isClassOf(*component)) return component.get();
  }
  return nullptr;
}

// ---- its end

void Node::destroy() {
  if (asked_) return;
  Nodes &all = siblings(), &ending = the<Scenes>().endingNodes_;
  askedToEnd();
  // Set on the top node of the subtree alone; it tells destroyNow() that the node stands in
  // endingNodes_ and can be taken out.
  waiting_ = true;
  ending.splice(ending.end(), all, place_);
}

void Node::destroyNow() {
  destroy();
  if (!std::exchange(waiting_, false)) return;  // its last calls are running, or come with its parent's
  Nodes& ended = the<Scenes>().endedNodes_;
  // endedNodes_ owns the node from here on, so it stays in memory during its last calls.
  ended.splice(ended.end(), the<Scenes>().endingNodes_, place_);
  lastCalls();
}

// Marks the whole subtree without running client code; onDisable and onDestroy follow in
// lastCalls().
void Node::askedToEnd() {
  asked_ = true;
  end();
  for (auto& component : components_) {
    component->asked_ = true;
    component->end();
  }
  for (auto& child : children_) child->askedToEnd();
}

void Node::setReachableBelow(bool reachable) {
  setReachable(reachable);
  // Tells addChild() and add() that whatever comes now has to be born ended.
  over_ = !reachable;
  for (auto& component : components_) component->setReachable(reachable);
  for (auto& child : children_) child->setReachableBelow(reachable);
}

void Node::lastCalls() {
  // Undoes end() for the length of the calls, so that client code can still use these nodes.
  setReachableBelow(true);
  // Taken down first: whatever the calls add to these nodes is ended with them, and never begins.
  std::vector<Component*> all;
  std::vector<Node*> nodes{this};
  // The list grows while it is walked, hence the index. Parents come before their children, level
  // by level.
  for (size_t i = 0; i < nodes.size(); ++i) {
    nodes[i]->activeInHierarchy_ = false;
    for (auto& component : nodes[i]->components_) all.push_back(component.get());
    for (auto& child : nodes[i]->children_) nodes.push_back(child.get());
  }
  // The whole subtree is disabled before the first onDestroy: with components P on the parent and
  // C on its child, the order is P, C disabled, then P, C destroyed.
  for (Component* component : all) component->disableForGood();
  for (Component* component : all) {
    // What was never created, because its node was never on, gets no onDestroy.
    if (component->created_) component->call<&Component::onDestroy>("onDestroy");
  }
  setReachableBelow(false);
}

// ---- for scripts and templates

namespace {

Node& makeRoot(const std::string& name) {
  return the<Scenes>().make(name.empty() ? std::string(Node::defaultName) : name);
}
Node& addNamedChild(Node& parent, const std::string& name) {
  return parent.addChild(name.empty() ? std::string(Node::defaultName) : name);
}
std::vector<Node*> childrenOf(const Node& node) {
  std::vector<Node*> children;
  for (auto& child : node.children()) children.push_back(child.get());
  return children;
}
void moveBy(Node& node, glm::vec3 way, Space space) {
  // The way is turned but not scaled: a step of 1 is 1 in the world, whatever the node's scale.
  node.setWorldPosition(node.worldPosition() + (space == Space::self ? node.worldRotation() * way : way));
}
void turnBy(Node& node, glm::vec3 angles, Space space) {
  glm::quat now = node.worldRotation(), turn = rotationBy(angles);
  // On the right, the turn goes around the node's own axes; on the left, around those of the
  // world.
  node.setWorldRotation(space == Space::self ? now * turn : turn * now);
}

}  // namespace

// A second callable beside a method is its shorter form. Without a space, moveBy and turnBy use
// the node's own axes.
void describe(Class<Node> c) {
  c.maker<&makeRoot>()
      .classMethod<[](const std::string& path) { return the<Scenes>().find(path); }>("find")
      .field<&Node::name>("name")
      .property<[](const Node& node) { return int(node.layer); }, [](Node& node, int layer) { node.layer = layer; }>(
          "layer")
      .property<&Node::active, &Node::setActive>("active")
      .property<&Node::activeInHierarchy>("activeInHierarchy")
      .property<&Node::position, &Node::setPosition>("position")
      .property<&Node::angles, &Node::setAngles>("angles")
      .property<&Node::scale, &Node::setScale>("scale")
      .property<&Node::worldPosition, &Node::setWorldPosition>("worldPosition")
      .property<&Node::worldAngles, &Node::setWorldAngles>("worldAngles")
      .property<&Node::forward>("forward")
      .method<&Node::lookAt, [](Node& node, glm::vec3 point) { node.lookAt(point); }>("lookAt")
      .method<&moveBy, [](Node& node, glm::vec3 way) { moveBy(node, way, Space::self); }>("moveBy")
      .method<&turnBy, [](Node& node, glm::vec3 angles) { turnBy(node, angles, Space::self); }>("turnBy")
      .property<&Node::worldScale>("worldScale")
      .method<&Node::toWorld>("toWorld")
      .method<&Node::toLocal>("toLocal")
      .property<&Node::parent>("parent")
      .method<&Node::setParent, [](Node& node, Node* parent) { node.setParent(parent); }>("setParent")
      .property<&childrenOf>("children")
      .method<&addNamedChild>("addChild")
      .method<&Node::child>("child")
      .method<[](Node& node) -> Node& { return copyOf(node); },
              [](Node& node, Node* parent) -> Node& { return copyOf(node, parent); }>("copy")
      .property<&Node::siblingIndex, &Node::setSiblingIndex>("siblingIndex")
      .method<static_cast<Component* (Node::*)(std::string_view)>(&Node::add)>("add")
      .method<static_cast<Component* (Node::*)(std::string_view) const>(&Node::get)>("get")
      .method<&Node::surviveSceneLoads>("surviveSceneLoads")
      .method<&Node::destroy>("destroy")
      .method<&Node::destroyNow>("destroyNow");
}

}  // namespace engine
