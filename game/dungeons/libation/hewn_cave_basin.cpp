/*
 * Draws one basin of the rite and passes the hero's pouring on to it. The basin doesn't store
 * whether it is full: Show is told, and CanInteract asks the rite. Before Bind it can't be used.
 */
#include "game/dungeons/libation/hewn_cave_basin.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/libation/hewn_cave_hydria.hpp"
#include "game/dungeons/libation/hewn_cave_libation.hpp"

REGISTER_TYPE(HewnCaveBasin);

void HewnCaveBasin::Bind(HewnCaveLibation& rite, int index, bool isFilled) {
  _rite = &rite;
  _index = index;
  Show(isFilled, false);
}

void HewnCaveBasin::Show(bool isFilled, bool isAnimated) {
  if (_glow) _glow->SetActive(isFilled);
  if (!_water) return;
  // Remembered once, before Fill shrinks the water, so that an interrupted animation can't pass
  // for the full size.
  if (!_waterScale) _waterScale = _water->LocalScale();
  Tweens::KillAll(_water.Get());
  _water->Object().SetActive(isFilled);
  if (!isFilled) return;
  _water->SetLocalScale(*_waterScale);
  if (isAnimated) Fill();
}

void HewnCaveBasin::Fill() {
  constexpr float firstDrops = 0.2f;
  constexpr double fillSeconds = 1.2, splashSeconds = 4;
  const Vec3 full = *_waterScale;
  // Only the width and depth grow: a scale of (2, 1, 2) starts at (0.4, 1, 0.4).
  _water->SetLocalScale({full.X * firstDrops, full.Y, full.Z * firstDrops});
  Tweens::Scale(*_water, full, fillSeconds).Ease(Ease::OutCubic);
  Effects::Play(_splash, {_water->Position(), {}}, splashSeconds);
}

bool HewnCaveBasin::Takes(const CarryOverheadIntractable& carried) const {
  // CanInteract comes first because it also makes sure that _rite is set.
  return CanInteract() && _rite->Hydria() && _rite->Hydria()->Carry().Get() == &carried;
}

bool HewnCaveBasin::CanInteract() const { return _rite && _rite->CanPour(_index); }

void HewnCaveBasin::Interact(IInteraction&, PlayerInteractor& interactor) {
  if (CanInteract()) _rite->TryPour(_index, interactor);
}

void HewnCaveBasin::Describe(Fields& f) {
  f("water", _water);
  f("glow", _glow);
  f("splash", _splash);
}
