/*
 * Runs one cycle per press: warn, thrust, draw back, cool down, then wait for the plate to come
 * up. Subclasses decide through IsArmed whether a press counts, and hook in with OnTriggered and
 * OnOut. _isTriggered is held for the whole cycle, so presses in between do nothing.
 */
#include "game/dungeons/traps/moving/dungeon_thrust_trap.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/props/pressure_plate.hpp"

void DungeonThrustTrap::OnFirstFrame() {
  _plate->Activated.Add(this, &DungeonThrustTrap::TriggerTrap);
  for (const Part& part : _parts) part.Trap->SetPosition(part.Closed->Position());
}

void DungeonThrustTrap::TriggerTrap() {
  if (!_isTriggered && IsArmed()) Run().Detach();
}

Task<> DungeonThrustTrap::Run() {
  _isTriggered = true;
  SoundManager::PlaySfx(Tf().Position(), _triggeredSfx);
  OnTriggered();
  co_await Wait::Seconds(_triggeredDelay, this);

  SoundManager::PlaySfx(Tf().Position(), _activatedSfx);
  // The sequence runs on while this coroutine waits, so OnOut comes at full reach. With the
  // defaults: thrust at 0.5 s, out at 0.7, drawing back from 1.7 to 2.7, ready at 5.7 if the plate
  // is free.
  const Sequence thrust = Thrust();
  co_await Wait::Seconds(_openDuration, this);
  OnOut();
  co_await thrust.Done(this);
  co_await Wait::Seconds(_cooldownDuration, this);
  // Ready only with the plate up, so the next cycle needs a fresh press.
  co_await Wait::Until(this, [this] { return !_plate->IsTriggered(); });
  _isTriggered = false;
}

Sequence DungeonThrustTrap::Thrust() {
  Sequence thrust(this);
  for (const Part& part : _parts) {
    thrust.At(0, Tweens::Move(*part.Trap, part.Opened->Position(), _openDuration).Ease(Ease::OutBack));
    thrust.At(_openDuration + _stayDuration,
              Tweens::Move(*part.Trap, part.Closed->Position(), _closeDuration).Ease(Ease::OutBack));
  }
  return thrust;
}

void DungeonThrustTrap::Part::Describe(Fields& f) {
  f("trap", Trap, Fill::Required);
  f("closed", Closed, Fill::Required);
  f("opened", Opened, Fill::Required);
}

void DungeonThrustTrap::Describe(Fields& f) {
  f("plate", _plate, Fill::Child);
  f("parts", _parts);
  f("triggeredSfx", _triggeredSfx);
  f("activatedSfx", _activatedSfx);
  f("triggeredDelay", _triggeredDelay);
  f("openDuration", _openDuration);
  f("stayDuration", _stayDuration);
  f("closeDuration", _closeDuration);
  f("cooldownDuration", _cooldownDuration);
}
