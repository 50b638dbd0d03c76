#pragma once
#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

#include "engine/assets/asset.h"
#include "engine/scenes/component.h"
#include "engine/ui/widgets/pivot.h"
#include "engine/values/color.h"

namespace engine {

class Panel;

// A rectangle of the user interface: it has a size in UI pixels and a depth among the widgets of its panel, and lies
// with its pivot on its node.
class Widget : public Component {
 public:
  ~Widget() override;

  static constexpr int smallestSize = 2;

  int width() const { return settle(), width_; }
  int height() const { return settle(), height_; }
  void setSize(int width, int height) { takeSize({width, height}); }
  void setWidth(int width) { setSize(width, height()); }
  void setHeight(int height) { setSize(width(), height); }
  // Takes the size of the picture that it shows. Other widgets keep theirs.
  virtual void takePictureSize() {}

  Pivot pivot() const { return pivot_; }
  // Moves the node to the new pivot, and the rectangle stays where it is. Before the widget has been created the node
  // stays instead: templates say where their nodes are.
  void setPivot(Pivot pivot);

  int depth() const { return depth_; }  // higher ones are drawn later
  void setDepth(int depth);
  const Color& color() const { return color_; }
  void setColor(const Color& color);
  float alpha() const { return color_.a; }
  void setAlpha(float alpha) { setColor({color_.r, color_.g, color_.b, alpha}); }

  // The part of it that is drawn, for bars: lower left and upper right corner, each from (0, 0) to (1, 1).
  glm::vec4 drawnArea{0, 0, 1, 1};

  glm::vec2 lowerLeft() const;  // of the rectangle, in the node's space
  // In the world: lower left, upper left, upper right, lower right.
  std::array<glm::vec3, 4> worldCorners() const;

  // The node's box collider takes the size of this widget, now and from now on.
  bool colliderFollows() const { return colliderFollows_; }
  void setColliderFollows(bool follows);

  Panel* panel() const;  // the nearest one on its node or above it, while the widget is on
  // Its place among all that is drawn, or 0 while it is not drawn.
  int renderQueue() const;

  // What it is drawn with: an atlas, a texture or a font. Null when there is nothing to see.
  virtual Asset* source() const { return nullptr; }

  void onEnable() override;
  void onDisable() override;
  void onParentChange() override;

 protected:
  void changed();  // to be called when it is drawn with something else, or begins or ceases to be drawn
  // Brings the size up to date where it follows from something else, like a text.
  virtual void settle() const {}
  void takeSize(glm::ivec2 size) const;
  glm::ivec2 givenSize() const { return {width_, height_}; }

 private:
  friend class Panel;
  void fitCollider() const;

  mutable int width_ = 100, height_ = 100;
  Pivot pivot_ = Pivot::center;
  int depth_ = 0;
  Color color_;
  bool colliderFollows_ = false;

  // Kept by the panel.
  Panel* panel_ = nullptr;
  size_t placeInPanel_ = 0;
  int drawCall_ = -1;
};

void describe(Class<Widget> c);

}  // namespace engine
