#pragma once
#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/scenes/component.h"
#include "engine/space/bounds.h"

namespace engine {

class Widget;

// Draws the widgets on its node and below it, down to the next panel, and may clip them to a region.
class Panel : public Component {
 public:
  ~Panel() override;

  enum class Clipping { none, soft };
  // Widgets come after the panel before, all in one queue, or from a given queue on.
  enum class Queue { automatic, fixed, startAt };
  static constexpr int firstRenderQueue = 3000;  // where a panel stands that has not been drawn yet

  int depth() const { return depth_; }  // higher ones are drawn later
  void setDepth(int depth) { depth_ = depth; }
  // Of the same depth, the younger one is drawn later.
  bool isDrawnBefore(const Panel& other) const {
    return depth_ != other.depth_ ? depth_ < other.depth_ : serial_ < other.serial_;
  }
  float alpha() const { return alpha_; }
  void setAlpha(float alpha);
  int sortingOrder = 0;

  Queue queue = Queue::automatic;
  int startingRenderQueue = firstRenderQueue;
  // What was drawn in the last frame, one after the other: widgets in a row that need the same asset are one call.
  const std::vector<Ref<Asset>>& drawCalls() const { return drawCalls_; }

  Clipping clipping = Clipping::none;
  glm::vec4 clipRegion{0, 0, 300, 200};  // centre and size, in the panel's space
  glm::vec2 clipOffset{0};               // moves the region, for scrolling
  glm::vec2 clipSoftness{4, 4};          // width of the fading edge

  glm::vec4 finalClipRegion() const;  // with its offset; the whole screen without clipping
  Bounds innerRegion() const;         // the same without the fading edge
  // Of the final region, in the world: lower left, upper left, upper right, lower right.
  std::array<glm::vec3, 4> worldCorners() const;
  // Whether a point of the world lies inside this panel's region and those of all panels above.
  bool shows(glm::vec3 point) const;

  // How far something of these bounds, in the panel's space, has to move to lie inside the region; something larger has
  // to fill it.
  glm::vec2 wayInside(const Bounds& bounds) const;
  // Moves a node so that all below it lies inside the region, at once or on a spring. False when it already did.
  bool keepInside(Node& node, bool atOnce);

  Panel* above() const;

  void onEnable() override;
  void onDisable() override;

 private:
  friend class Canvas;
  friend class Widget;
  static void place(Widget& widget);  // into the panel that it belongs to
  void placeWidgetsBelow();
  void remove(Widget& widget);
  void arrange();  // widgets in order, and the draw calls that they need
  int queueStep() const { return queue == Queue::fixed ? 0 : 1; }

  static inline uint64_t made_ = 0;
  uint64_t serial_ = made_++;
  int depth_ = 0;
  float alpha_ = 1;
  std::vector<Widget*> widgets_;  // those that are switched on
  bool widgetsChanged_ = true;
  std::vector<Ref<Asset>> drawCalls_;
};

void describe(Class<Panel> c);

}  // namespace engine
