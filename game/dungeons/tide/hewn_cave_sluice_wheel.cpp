#include "game/dungeons/tide/hewn_cave_sluice_wheel.hpp"

#include "engine/render/renderer.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/dungeons/tide/hewn_cave_tide.hpp"
#include "game/effects/ring_gauge.hpp"

REGISTER_TYPE(HewnCaveSluiceWheel);

void HewnCaveSluiceWheel::Bind(HewnCaveTide& tide, int index, int prongs, bool isTurned) {
  _tide = &tide;
  _index = index;
  for (int count = 1; const auto& mark : _marks) mark->SetActive(count++ == prongs);
  ShowProgress(0);
  Show(isTurned, false);
}

void HewnCaveSluiceWheel::Show(bool isTurned, bool isAnimated) {
  constexpr bool AlsoInactive = true;
  constexpr double turnSeconds = 1.2, backSeconds = 0.6;
  const bool hasChanged = std::exchange(_isTurned, isTurned) != isTurned;
  for (const auto& mark : _marks)
    for (const auto& drawn : mark->FindAllBelow<Renderer>(AlsoInactive))
      drawn->SetMaterial(isTurned ? _markDim : _markLit);
  if (!_wheel) return;
  if (!_rest) _rest = _wheel->LocalRotation();
  Tweens::KillAll(_wheel.Get());
  const Quat end = TurnedBy(isTurned ? 1 : 0);
  if (hasChanged && isAnimated)
    Tweens::TurnLocal(*_wheel, end, isTurned ? turnSeconds : backSeconds).Ease(Ease::InOutSine);
  else
    _wheel->SetLocalRotation(end);
}

void HewnCaveSluiceWheel::ShowProgress(float share) {
  if (_ring) _ring->SetValue(share);
}

void HewnCaveSluiceWheel::Spin(float share) {
  if (_wheel && !_isTurned) _wheel->SetLocalRotation(TurnedBy(Clamp01(share)));
}

Quat HewnCaveSluiceWheel::TurnedBy(float share) const {
  constexpr float halfTurn = 180;
  return *_rest * Quat::AngleAxis(share * halfTurn, _turnAxis);
}

bool HewnCaveSluiceWheel::CanInteract() const { return _tide && _tide->CanTurn(_index); }

void HewnCaveSluiceWheel::Interact(IInteraction&, PlayerInteractor&) {
  if (CanInteract()) _tide->Hold(_index).Detach();
}

void HewnCaveSluiceWheel::Describe(Fields& f) {
  f("wheel", _wheel);
  f("marks", _marks);
  f("markLit", _markLit);
  f("markDim", _markDim);
  f("ring", _ring);
  f("turnAxis", _turnAxis);
}
