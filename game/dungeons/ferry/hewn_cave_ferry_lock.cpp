/*
 * Shows whether the rope at one place is free, by a lever and glowing marks, and lets the hero
 * free it. It keeps no such state itself: the ferry binds it with the current state and, when
 * Interact has freed the place, calls back to swing the lever.
 */
#include "game/dungeons/ferry/hewn_cave_ferry_lock.hpp"

#include "engine/render/renderer.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/ferry/hewn_cave_ferry.hpp"

REGISTER_TYPE(HewnCaveFerryLock);

void HewnCaveFerryLock::Bind(HewnCaveFerry& ferry, int place, bool isFreed) {
  _ferry = &ferry;
  _place = place;
  Show(isFreed);
}

void HewnCaveFerryLock::Show(bool isFreed) {
  Light(isFreed);
  // A swing that is still running would turn the lever away again.
  _swing.Kill();
  if (_lever) _lever->SetLocalRotation(LeverAt(isFreed));
}

void HewnCaveFerryLock::SwingOver() {
  constexpr double seconds = 0.5;
  Light(true);
  SoundManager::PlaySfx(Tf().Position(), _freeSfx);
  _swing.Kill();
  if (_lever) _swing = Tweens::TurnLocal(*_lever, LeverAt(true), seconds).Ease(Ease::OutBack);
}

void HewnCaveFerryLock::Light(bool isFreed) {
  for (const auto& mark : _marks) mark->SetMaterial(isFreed ? _markDim : _markLit);
}

Quat HewnCaveFerryLock::LeverAt(bool isFreed) {
  // The rest position is taken once, before the first turn. Angles always start from it, so
  // showing the freed state twice doesn't turn the lever twice as far.
  if (!_rest) _rest = _lever->LocalRotation();
  return *_rest * Quat::AngleAxis(isFreed ? _leverAngle : 0, _leverAxis);
}

bool HewnCaveFerryLock::CanInteract() const { return _ferry && _ferry->CanFree(_place); }

void HewnCaveFerryLock::Interact(IInteraction&, PlayerInteractor&) {
  if (CanInteract()) _ferry->Free(_place);
}

void HewnCaveFerryLock::Describe(Fields& f) {
  f("lever", _lever);
  f("leverAxis", _leverAxis);
  f("leverAngle", _leverAngle);
  f("marks", _marks);
  f("markLit", _markLit);
  f("markDim", _markDim);
  f("freeSfx", _freeSfx);
}
