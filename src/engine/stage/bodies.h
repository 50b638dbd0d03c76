#pragma once
#include "engine/space/round_colliders.h"

// Nothing moves by physics: these keep what templates and scripts set.
namespace engine {

struct RigidBody : Component {
  float mass = 1, drag = 0, angularDrag = 0.05f;
  bool useGravity = true, isKinematic = false, freezeRotation = false;
  glm::vec3 velocity{0}, angularVelocity{0};
};

// Rays hit it like any capsule.
struct CharacterController : CapsuleCollider {
  float slopeLimit = 45, stepOffset = 0.3f;
};

void describe(Class<RigidBody> c);
void describe(Class<CharacterController> c);

}  // namespace engine
