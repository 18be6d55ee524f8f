/*
 * Moves a gate between its down and up points at a steady speed, one step a frame. Both kinds of
 * gate hand SlideTo a share of the way: one takes 0 or 1 from its saved flag, the other the part
 * of its plates that is pressed. The distance that SlideTo returns switches the second one's
 * sound.
 */
#include "game/world/mechanisms/sliding_gates.hpp"

#include "engine/data/checker.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/props/pressure_plate.hpp"

REGISTER_TYPE(ObjectStateGate);
REGISTER_TYPE(PressurePlatePoweredGate);

float SlidingGate::SlideTo(float share) {
  const Vec3 target = Lerp(_positionDown->Position(), _positionUp->Position(), share);
  const Vec3 from = _gate->Position();
  if (Distance(from, target) < 1e-4f) return 0;  // at rest no position is set, so colliders and paths aren't updated
  _gate->SetPosition(MoveTowards(from, target, _moveSpeed * float(Time::Delta())));
  return Distance(_gate->Position(), target);
}

void SlidingGate::Describe(Fields& f) {
  f("moveSpeed", _moveSpeed);
  f("gate", _gate, Fill::Required);
  f("down", _positionDown, Fill::Required);
  f("up", _positionUp, Fill::Required);
}

void ObjectStateGate::OnCreated() {
  Flag().ValueChanged.Add(this, [this](const auto& change) {
    SoundManager::PlaySfx(Tf().Position(), _sfx);
    _state = change.NewValue;
  });
}

void ObjectStateGate::Describe(Fields& f) {
  SlidingGate::Describe(f);
  DescribeGuid(f);
  f("sfx", _sfx);
}

void PressurePlatePoweredGate::OnFrame() {
  constexpr float SilentWithin = 0.1f;
  // Without plates the share below would be 0 / 0, which isn't a number.
  if (_plates.empty()) return;
  const auto pressed = std::ranges::count_if(_plates, [](auto plate) { return plate->IsTriggered(); });
  // With two of four plates pressed the share is 0.5, so the gate heads for the halfway point and
  // falls silent within 0.1 of it.
  _moveSound->SetEnabled(SlideTo(float(pressed) / float(_plates.size())) > SilentWithin);
}

void PressurePlatePoweredGate::Describe(Fields& f) {
  SlidingGate::Describe(f);
  f("moveSound", _moveSound, Fill::Child);
  f("plates", _plates);
}

void PressurePlatePoweredGate::Validate(Checker& check) const { check.Expect(!_plates.empty(), "has no plates"); }
