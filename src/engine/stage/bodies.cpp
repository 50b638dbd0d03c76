/*
 * Makes the fields of two components reachable by name for templates and scripts. Each description
 * builds on that of its base class, so a character controller is also described as a capsule
 * collider.
 */
#include "engine/stage/bodies.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<RigidBody> c) {
  c.base<Component>()
      .field<&RigidBody::mass>("mass")
      .field<&RigidBody::drag>("drag")
      .field<&RigidBody::angularDrag>("angularDrag")
      .field<&RigidBody::useGravity>("useGravity")
      .field<&RigidBody::isKinematic>("isKinematic")
      .field<&RigidBody::freezeRotation>("freezeRotation")
      .field<&RigidBody::velocity>("velocity")
      .field<&RigidBody::angularVelocity>("angularVelocity");
}

void describe(Class<CharacterController> c) {
  c.base<CapsuleCollider>()
      .field<&CharacterController::slopeLimit>("slopeLimit")
      .field<&CharacterController::stepOffset>("stepOffset");
}

}  // namespace engine
