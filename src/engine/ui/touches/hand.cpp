/*
 * Feeds touches and typed text into Input, for nodes given directly or by path. Taps and drags on
 * a node first pass reaches(), which projects the centre of its collider onto the screen and asks
 * UiEvents what lies there. tapAt() takes a bare point and checks only the screen's bounds. A node
 * that is not found or not reached is logged, and the call returns false without touching.
 */
#include "engine/ui/touches/hand.h"

#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/frame/input.h"
#include "engine/log.h"
#include "engine/scenes/node.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/space/camera.h"
#include "engine/space/rect.h"
#include "engine/ui/touches/ui_events.h"

namespace engine {
namespace {

Node* find(std::string_view path) {
  Node* node = the<Scenes>().find(path);
  if (!node) logWarning("There is no \"{}\" to touch", path);
  return node;
}

}  // namespace

// `screenPoint` is written only when there are both a collider and a camera, so use it only after
// a true result.
bool Hand::reaches(Node& node, glm::vec2& screenPoint) const {
  auto* collider = node.get<BoxCollider>();
  Camera* camera = the<UiEvents>().camera();
  if (!collider || !camera) {
    logWarning("\"{}\" can't be touched: it has no {}", node.name, collider ? "camera" : "collider");
    return false;
  }
  screenPoint = camera->worldToScreen(node.toWorld(collider->center));
  Node* under = the<UiEvents>().under(screenPoint);
  // Another node lying over the centre counts as a failure, even if the rest of the node is free.
  // The name is empty when nothing is there.
  if (under != &node) logWarning("\"{}\" can't be touched: \"{}\" is there", node.name, under ? under->name : "");
  return under == &node;
}

bool Hand::tap(Node& node) {
  glm::vec2 point;
  if (!reaches(node, point)) return false;
  tapAt(point);
  return true;
}

void Hand::tapAt(glm::vec2 screenPoint) {
  const auto& screen = the<Application>();
  const Rect area{0, 0, float(screen.screenWidth), float(screen.screenHeight)};
  if (!area.contains(screenPoint)) {
    return logWarning("({}, {}) can't be tapped: the screen ends at ({}, {})", screenPoint.x, screenPoint.y, area.width,
                      area.height);
  }
  // Both touches are passed on in the same call, at the same point.
  the<Input>().touch(Touch::began, screenPoint);
  the<Input>().touch(Touch::lifted, screenPoint);
}

bool Hand::drag(Node& node, glm::vec2 way) {
  glm::vec2 point;
  if (!reaches(node, point)) return false;
  the<Input>().touch(Touch::began, point);
  // The whole way is one single move. Its end is checked neither against the screen nor for what
  // lies there.
  the<Input>().touch(Touch::moved, point + way);
  the<Input>().touch(Touch::lifted, point + way);
  return true;
}

bool Hand::tap(std::string_view path) {
  Node* node = find(path);
  return node && tap(*node);
}

bool Hand::drag(std::string_view path, glm::vec2 way) {
  Node* node = find(path);
  return node && drag(*node, way);
}

void Hand::type(std::string_view text) { the<Input>().type(text); }

void describe(Class<Hand> c) {
  // tap() and drag() are overloaded, so the casts select the node and the path form, registered
  // under one name.
  c.method<static_cast<bool (Hand::*)(Node&)>(&Hand::tap), static_cast<bool (Hand::*)(std::string_view)>(&Hand::tap)>(
       "tap")
      .method<static_cast<bool (Hand::*)(Node&, glm::vec2)>(&Hand::drag),
              static_cast<bool (Hand::*)(std::string_view, glm::vec2)>(&Hand::drag)>("drag")
      .method<&Hand::tapAt>("tapAt")
      .method<&Hand::type>("type");
}

}  // namespace engine
