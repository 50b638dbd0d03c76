/*
 * Declares transitions that each hold the two ends of a change and override show() to put the
 * blend for a given part on the node. Every blend starts from the stored ends and not from the
 * last shown value, so rounding does not add up over the frames.
 */
#pragma once
#include <glm/vec3.hpp>

#include "engine/ui/motion/transition.h"

namespace engine {

// The kinds of transitions. They change the widget or panel on the node, or the node itself.

class AlphaTransition : public Transition {
 public:
  float from = 1, to = 1;
  float present() const;

 protected:
  void show(float part) override;
};

class WidthTransition : public Transition {
 public:
  int from = 100, to = 100;
  int present() const;

 protected:
  void show(float part) override;
};

class HeightTransition : public Transition {
 public:
  int from = 100, to = 100;
  int present() const;

 protected:
  void show(float part) override;
};

class PositionTransition : public Transition {
 public:
  glm::vec3 from{0}, to{0};
  glm::vec3 present() const { return node().position(); }

 protected:
  void show(float part) override { node().setPosition(from + (to - from) * part); }
};

class RotationTransition : public Transition {
 public:
  glm::vec3 from{0}, to{0};  // in degrees
  glm::vec3 present() const { return node().angles(); }

 protected:
  // Each angle is blended as a plain number and does not take the shorter way round: from 350 to
  // 10 at part 0.5 gives 180.
  void show(float part) override { node().setAngles(from + (to - from) * part); }
};

class ScaleTransition : public Transition {
 public:
  // One and not zero, so that ends left alone mean the unscaled size.
  glm::vec3 from{1}, to{1};
  glm::vec3 present() const { return node().scale(); }

 protected:
  void show(float part) override { node().setScale(from + (to - from) * part); }
};

void describe(Class<AlphaTransition> c);
void describe(Class<WidthTransition> c);
void describe(Class<HeightTransition> c);
void describe(Class<PositionTransition> c);
void describe(Class<RotationTransition> c);
void describe(Class<ScaleTransition> c);

}  // namespace engine
