/*
 * Turns touches into pinches and drags of the world's camera. Each step first notes which fingers
 * began on the map, then tries a pinch with the first two touches, and otherwise a drag with the
 * one finger that counts. Where a finger began decides, so one that slides from a button onto the
 * map does not move the camera, and one from the map may cross a button.
 */
#include "world/camera/camera_touches.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "core/global_var.h"
#include "engine/scenes/node.h"
#include "engine/space/box_collider.h"
#include "engine/ui/touches/ui_events.h"
#include "world/camera/camera_view_handle.h"

namespace client {
namespace {

constexpr float dragThreshold = 80;  // pixels
constexpr float pixelsPerDegree = 8;

bool isOnMap(glm::vec2 screenPoint) {
  const Node* touched = the<UiEvents>().under(screenPoint);
  const auto& map = the<GlobalVar>().mapClickCollider;
  return !touched || (map && touched == &map->node());
}

}  // namespace

void CameraTouches::step(CameraViewHandle& view) {
  const std::vector<Touch>& touches = the<Input>().touches();
  sort(touches);  // also when there is none: the last finger may have been lifted between two steps
  if (touches.size() < 2) {
    pinched_[0] = pinched_[1] = {0, 0};
  } else if (pinch(view, touches[0], touches[1])) {
    return;
  }

  auto onMap = [&](const Touch& touch) { return counts(touch); };
  // Exactly one finger from the map drags, whatever other fingers do on the widgets. With none or
  // two, a drag under way ends.
  if (std::ranges::count_if(touches, onMap) == 1) {
    drag(view, *std::ranges::find_if(touches, onMap));
  } else if (drag_) {
    endDrag(view);
  }
}

void CameraTouches::sort(const std::vector<Touch>& touches) {
  if (!the<UiEvents>().camera()) return beganOnMap_.clear();
  for (const Touch& touch : touches) {
    // A resting finger that is not known yet is judged by where it is now, as its beginning was
    // not seen.
    if (touch.phase == Touch::began || (touch.phase == Touch::resting && !beganOnMap_.contains(touch.finger))) {
      beganOnMap_[touch.finger] = isOnMap(touch.position);
    } else if (touch.phase == Touch::lifted || touch.phase == Touch::cancelled) {
      beganOnMap_.erase(touch.finger);
    }
  }
  // Forgets fingers that vanished without a lifted or cancelled phase, so a reused finger number
  // does not inherit their answer.
  std::erase_if(beganOnMap_,
                [&](auto& known) { return std::ranges::find(touches, known.first, &Touch::finger) == touches.end(); });
}

bool CameraTouches::counts(const Touch& touch) const {
  auto found = beganOnMap_.find(touch.finger);
  return found != beganOnMap_.end() && found->second;
}

// The first step of a pinch is compared with two fingers on one point, so it always narrows the view.
bool CameraTouches::pinch(CameraViewHandle& view, const Touch& first, const Touch& second) {
  auto either = [&](Touch::Phase phase) { return first.phase == phase || second.phase == phase; };
  if (!counts(first) || !counts(second) || !either(Touch::moved)) {
    if (either(Touch::lifted)) pinched_[0] = pinched_[1] = {0, 0};
    return false;
  }
  // From 100 pixels apart to 120 is a spread; the same distance or less is not.
  const bool spread = glm::distance(pinched_[0], pinched_[1]) < glm::distance(first.position, second.position);
  pinched_[0] = first.position;
  pinched_[1] = second.position;
  view.pinch(spread);
  return true;
}

void CameraTouches::drag(CameraViewHandle& view, const Touch& touch) {
  // A resting finger keeps its drag, so the view stays where it was turned to.
  if (touch.phase == Touch::resting) return;
  if (touch.phase != Touch::moved) return endDrag(view);
  if (!drag_ || drag_->finger != touch.finger) drag_ = Drag{touch.finger, touch.position, touch.position.y};
  // A purely sideways step changes nothing, since only the pitch follows the finger. The first
  // step of a new drag ends here too, as `lastY` starts at the same height.
  if (std::exchange(drag_->lastY, touch.position.y) == touch.position.y) return;

  if (!drag_->angles) {
    if (glm::distance(drag_->from, touch.position) < dragThreshold) return;
    // The start moves to this point, so the 80 pixels of the threshold do not turn the view all at
    // once.
    drag_->from = touch.position;
    drag_->angles = view.pitchAndYaw();
    return;
  }
  // Counted from the start of the drag and not from the last step: from a pitch of 30, a y greater
  // by 40 pixels gives 35.
  const float wanted = drag_->angles->x + (touch.position.y - drag_->from.y) / pixelsPerDegree;
  const float pitch = CameraViewHandle::limitedPitch(wanted);
  // Were the limit 60 and 65 wanted, the drag would go on from 60 at this point, and 8 pixels back
  // would give 59.
  if (pitch != wanted) {  // measured from the limit, so that turning back acts at once
    drag_->angles->x = pitch;
    drag_->from.y = touch.position.y;
  }
  view.isOperCamera = true;
  view.UpdateRotateMove(pitch, drag_->angles->y);
}

void CameraTouches::endDrag(CameraViewHandle& view) {
  // The next drag has to pass the threshold again and reads the angles anew.
  drag_.reset();
  view.RecoverCameraTo();
}

}  // namespace client
