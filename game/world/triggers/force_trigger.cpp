/*
 * Pushes each non-kinematic body whose collider physics reports inside the volume.
 */
#include "game/world/triggers/force_trigger.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"

REGISTER_TYPE(ForceTrigger);

void ForceTrigger::OnTriggerStay(Collider& other) {
  const auto body = other.Body();
  if (!body || body->IsKinematic()) return;
  // Normalized, so that the push from the center doesn't depend on the distance.
  const Vec3 outward = Normalized(other.Tf().Position() - Tf().Position());
  body->AddForce((_direction == Direction::FromCenter ? outward : Tf().Forward()) * _force);
}

void ForceTrigger::Describe(Fields& f) {
  f("direction", _direction);
  f("force", _force);
}
