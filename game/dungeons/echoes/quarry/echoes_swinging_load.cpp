/*
 * Sets the arm's angle from the time since it was enabled, then hits whoever is in the box around
 * the load; OnCreated must come first, as it stores the rotation that the swing is added to.
 */
#include "game/dungeons/echoes/quarry/echoes_swinging_load.hpp"

#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(EchoesSwingingLoad);

void EchoesSwingingLoad::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Kind = TrapKind::SwingingLoad, .KeepChain = place.KeepChain, .Repeatable = true, .HitsEnemies = true});
}

void EchoesSwingingLoad::OnCreated() {
  _rest = _arm->LocalRotation();
  _struck = EchoesCrush::LastHits(_rehitSeconds);
}

void EchoesSwingingLoad::OnFrame() {
  const float before = _time;
  _time += float(Time::Delta());
  const float angle = EchoesTrapRules::SwingAngle(_time, _amplitude, _period);
  // Built from _rest and not from the present rotation, so the frames don't add up to a drift.
  _arm->SetLocalRotation(_rest * Quat::AngleAxis(angle, Vec3::Right));
  // The times before and after the frame show whether a swing ended in between.
  if (EchoesTrapRules::SwingEnds(before, _time, _period)) SoundManager::PlaySfx(_load->Position(), _creakSfx);
  EchoesCrush::HitAll({_load->Position(), _hitSize / 2, _load->Rotation()}, _weight, EchoesCrush::KnockDown, &_struck);
}

void EchoesSwingingLoad::Describe(Fields& f) {
  f("arm", _arm, Fill::Required);
  f("load", _load, Fill::Required);
  f("hitSize", _hitSize);
  f("amplitude", _amplitude);
  f("period", _period);
  f("rehitSeconds", _rehitSeconds);
  f("creakSfx", _creakSfx);
  _weight.Describe(f);
}
