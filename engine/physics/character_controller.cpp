/*
 * Moves an upright capsule through the physics world by code. Move scales the settings, lets a
 * Walk resolve overlaps, go along the displacement and look for ground, and then writes the result
 * to the object's transform. Only after that does TellOf call the listeners, since they may read
 * the new state or move the controller again.
 */
#include "engine/physics/character_controller.hpp"

#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/physics/contacts.hpp"
#include "engine/physics/walk.hpp"
#include "engine/physics/world.hpp"

REGISTER_TYPE(CharacterController);

namespace {
// The capsule must stay round, so the larger of the two horizontal scales counts; mirroring
// doesn't matter.
float Across(Vec3 scale) { return std::max(std::abs(scale.X), std::abs(scale.Z)); }

struct Telling {
  std::vector<Ref<Component>> Listeners;
  std::vector<Walk::Contact> Contacts;
};
Telling spareTelling;  // taken by a call to reuse its memory; calls nest if a listener moves another controller
}  // namespace

Solid CharacterController::MakeSolid(Vec3 scale) const {
  // The height includes both round ends: height 2 and radius 0.5 leave a half line of 0.5. A
  // height below twice the radius gives a ball.
  const float radius = _radius * Across(scale), halfLine = std::max(_height * std::abs(scale.Y) / 2 - radius, 0.f);
  // Negated, so that a radius that is no number fails too.
  if (!(radius > 0 && std::isfinite(radius + halfLine) && IsFinite(_center)))
    throw std::invalid_argument("a character controller without size, or with one that is no number");
  return Solid::Round(_center * scale, halfLine, radius);
}

Pose CharacterController::Standing() const {  // upright, however its object is turned
  const Vec3 forward = Flat(Tf().Forward());
  return {Tf().Position(), Quat::Look(forward)};
}

MoveFlags CharacterController::Move(Vec3 displacement) {
  if (!IsFinite(displacement)) throw std::invalid_argument("a move by something that is no number");
  PhysicsWorld::Get().TakeOverChanges();
  ColliderInWorld* here = InWorld(*this);
  if (!here || !here->IsIn()) return MoveFlags::None;
  // Too short a move becomes zero instead of returning, because the steps below are still needed.
  if (LengthSquared(displacement) < _minMoveDistance * _minMoveDistance) displacement = {};

  constexpr float HighestBank = 1;    // metres: how high a bank a controller climbs if it is stuck at the foot
  constexpr float LeastGap = 0.005f;  // metres: without a gap, rounding would decide whether the ground is found
  const Vec3 scale = Tf().Scale();
  // The slope limit becomes a cosine, which is the upward part of a slope's normal: 45 degrees
  // give 0.71.
  Walk walk(*here,
            {.Gap = std::max(_skinWidth * Across(scale), LeastGap),
             .StepOffset = _stepOffset * std::abs(scale.Y),
             .LowestFloor = std::cos(ToRadians(std::clamp(_slopeLimit, 0.f, 89.f)))},
            displacement);
  walk.PushOut();
  // Taken after the push, so that getting out of an overlap doesn't count as velocity.
  const Vec3 start = walk.Moved();
  walk.Go();
  _isGrounded = walk.FindGround();
  // ClimbsTo outlasts this move: being wedged sets it, standing on ground otherwise resets it, and
  // in the air it stays as it was.
  if (walk.IsWedged())
    here->ClimbsTo = here->Box.Min.Y + HighestBank;
  else if (_isGrounded)
    here->ClimbsTo = -Infinity;
  const double seconds = Time::Delta();
  // With no time passing there is no speed to compute, and dividing would fail.
  _velocity = seconds > 0 ? (walk.Moved() - start) / float(seconds) : Vec3();
  if (walk.Moved() != Vec3::Zero) Tf().SetPosition(Tf().Position() + walk.Moved());
  TellOf(walk);
  return _isGrounded ? walk.Met() | MoveFlags::Below : walk.Met();
}

void CharacterController::TellOf(const Walk& walk) {
  const Vec3 place = Tf().Position();
  // A nested call finds empty lists here and fills its own, so it can't overwrite the ones this
  // call is going through.
  Telling telling = std::move(spareTelling);
  Finally giveBack{[&] { spareTelling = std::move(telling); }};
  auto& listeners = telling.Listeners;
  listeners.clear();
  // Listed before the first call, since a listener may add or remove components.
  for (Component* component : Object().Components())
    if (component->Class().Has(Hook::ControllerHit)) listeners.push_back(component);
  if (listeners.empty()) return;
  walk.ListContacts(telling.Contacts);
  for (const Walk::Contact& contact : telling.Contacts) {
    const ControllerHit hit{this, contact.With, contact.Point, contact.Normal, contact.Direction, contact.Length};
    for (Ref<Component> listener : listeners) {
      // Checked before each call: once a listener has moved, disabled or destroyed the controller,
      // the other contacts no longer fit.
      if (!Alive() || !Running() || Tf().Position() != place) return;
      if (listener && contact.With) Guarded(listener, [&] { listener->OnControllerHit(hit); });
    }
  }
}

void CharacterController::Describe(Fields& f) {
  Collider::Describe(f);
  f("center", _center);
  f("radius", _radius);
  f("height", _height);
  f("stepOffset", _stepOffset);
  f("slopeLimit", _slopeLimit);
  f("skinWidth", _skinWidth);
  f("minMoveDistance", _minMoveDistance);
}
