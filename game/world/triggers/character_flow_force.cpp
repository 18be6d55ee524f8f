/*
 * Moves the listed character controllers a little each frame. Physics adds and removes them on
 * enter and exit, and OnFrame first drops those whose exit was missed.
 */
#include "game/world/triggers/character_flow_force.hpp"

#include "engine/data/types.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(CharacterFlowForce);

void CharacterFlowForce::OnTriggerEnter(Collider& other) {
  const auto controller = other.Find<CharacterController>();
  if (controller && !other.Find<IUnmovedByFlow>()) AddUnique(_controllers, controller);
}

void CharacterFlowForce::OnTriggerExit(Collider& other) { std::erase(_controllers, other.Find<CharacterController>()); }

// No exit is reported for a character that is destroyed, or moved elsewhere while its controller is disabled.
bool CharacterFlowForce::HasLeft(Ref<CharacterController> controller) const {
  // A controller that is switched off stays listed, though OnFrame doesn't move it. Its position
  // is tested once it runs again.
  return !controller || (controller->Running() && !_volume->WorldBounds().Touches(controller->WorldBounds()));
}

void CharacterFlowForce::OnFrame() {
  std::erase_if(_controllers, [this](Ref<CharacterController> controller) { return HasLeft(controller); });
  for (const auto controller : _controllers) {
    if (!controller || !controller->Running()) continue;
    const Vec3 inwards = Normalized(Flat(Tf().Position() - controller->Tf().Position()));
    // Speed is per second: 3 at a frame of 0.02 s moves a character by 0.06. The direction has
    // unit length, so a radial pull is equally strong at any distance.
    controller->Move((_direction == Direction::Radial ? inwards : Tf().Forward()) * (_speed * float(Time::Delta())));
  }
}

void CharacterFlowForce::Describe(Fields& f) {
  f("speed", _speed);
  f("direction", _direction);
  f("volume", _volume, Fill::Self);
}
