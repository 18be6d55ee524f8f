/*
 * Pushes a plate down its slider joint while a weight lingers on it, and reports through events
 * when it reaches or leaves its lowest point. Press only notes the time; OnFrame applies the
 * force, reads the joint and passes the result to SetTriggered. For a trap, that starts OpenHatch,
 * which waits and then swaps the floor and plate for the opened hatches.
 */
#include "game/props/pressure_plate.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/joints.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(PressurePlate);
REGISTER_TYPE(IFloorPitTrap);

Ref<PressurePlate> PressurePlate::Press(RigidBody& body) {
  const auto plate = body.FindAbove<PressurePlate>();
  if (plate) plate->_weighedAt = Time::Now();
  return plate;
}

// A kinematic body ignores forces, so the push in OnFrame no longer moves it.
void PressurePlate::Freeze() {
  if (const auto body = _joint ? _joint->Find<RigidBody>() : nullptr) body->SetKinematic(true);
}

void PressurePlate::OnFrame() {
  // The plate sinks faster than a walker falls after it. If his weight ended with the contact, the plate would bounce
  // under him.
  constexpr float Weight = 10000;
  constexpr double WeightLingers = 0.15;
  if (Time::Now() - _weighedAt <= WeightLingers) _joint->Find<RigidBody>()->AddForce(Vec3::Up * -Weight);

  const bool isThere = _joint->Running();  // a plate that has dropped away isn't pressed
  // With a joint limit of 0.1, the plate counts as pressed at a local height of -0.095 or lower.
  SetTriggered(isThere && _joint->Tf().LocalPosition().Y <= LimitTolerance - _joint->Limit());
}

// The time is renewed in every pressed frame, so the delay runs from the last of them: with a
// delay of 1, a plate that rises and sinks again within a second raises no event.
void PressurePlate::SetTriggered(bool isPressed) {
  if (isPressed)
    _activatedAt = Time::Now();
  else if (Time::Now() < _activatedAt + _deactivationDelay)
    return;
  // The new state is stored before the events, so listeners already see it in IsTriggered.
  if (std::exchange(_minimumReached, isPressed) == isPressed) return;

  StateChanged.Raise(*this);
  if (!isPressed) {
    Deactivated.Raise();
    return;
  }
  Activated.Raise();
  SoundManager::PlaySfx(Tf().Position(), _toggleSfx);
  if (OpenWhenActivated) OpenHatch(OpenHatchDelay.GetRandom()).Detach();
}

Task<> PressurePlate::OpenHatch(float delay) {
  co_await Wait::Seconds(delay, this);
  _groundCollider->SetActive(false);
  _pressurePlate->SetActive(false);
  if (_openedHatches) _openedHatches->SetActive(true);
  PitChanged.RaiseLogged(true);
}

void PressurePlate::Describe(Fields& f) {
  f("joint", _joint, Fill::Child);
  f("deactivationDelay", _deactivationDelay);
  f("openWhenActivated", OpenWhenActivated);
  f("openHatchDelay", OpenHatchDelay);
  f("groundCollider", _groundCollider);
  f("pressurePlate", _pressurePlate);
  f("openedHatches", _openedHatches);
  f("toggleSfx", _toggleSfx);
}

void PressurePlate::Validate(Checker& check) const {
  // OpenHatch uses these two without a null check; only the opened hatches are optional.
  check.Expect(!OpenWhenActivated || (_groundCollider && _pressurePlate),
               "is a trap without a floor and a plate to drop");
}
