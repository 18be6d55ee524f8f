#include "game/combat/statuses/petrifiable.hpp"

#include "game/combat/character/character_base.hpp"
#include "game/combat/statuses/status_notice.hpp"

Petrifiable::Petrifiable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole)
    : ElementalDot(target, rule,
                   {DamageType::Petrification, DamageType::Petrification, "PetrificationSkinnedMeshRendererFx"}, whole),
      _hitPoints(target.Find<Health>()),
      _stone(target, ShellKind::Stone, this) {
  if (const auto character = target.Find<CharacterBase>(); !_hitPoints || (character && !character->CanPetrify()))
    return;
  Starts.Add(this, [this](StartArgs) { Petrify(); });
  Ends.Add(this, [this](const EndArgs&) { Release(); });  // a death ends all statuses, so this is called then, too
}

void Petrifiable::Petrify() {
  StatusNotice::Petrified.PlaySound(_hitPoints->Tf().Position());
  StatusNotice::Petrified.Say(_hitPoints->Object());
  _stone.Close();
  if (!_hitPoints->IsAlive()) _stone.Shatter();
}

void Petrifiable::Release() {
  if (_hitPoints->IsAlive())
    _stone.Open();
  else
    _stone.ShatterNextFrame().Detach();
}
