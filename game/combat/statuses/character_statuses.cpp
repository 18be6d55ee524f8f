#include "game/combat/statuses/character_statuses.hpp"

#include "game/combat/character/character_base.hpp"
#include "game/combat/over_time/status_dots.hpp"
#include "game/combat/statuses/petrifiable.hpp"
#include "game/combat/statuses/reactions.hpp"
#include "game/combat/statuses/shatter_hit.hpp"
#include "game/combat/statuses/status_notice.hpp"

CharacterStatuses::CharacterStatuses(CharacterBase& character)
    : StatusCarrier(character.Object(), &character), Roots(character.Object(), this), _character(character) {
  Ice.Changed.Add(this, [this] {
    _character.FrozenChanged.RaiseGuarded(_character);
    if (Ice.IsFrozen() && !_character.Health()->IsAlive()) Ice.BrokeOnIceChucks().Detach();
  });
}

ADot& CharacterStatuses::Poison() {
  if (!_poisonable) _poisonable = std::make_unique<Poisonable>(_body, DotMultipleActivationType::MaxDuration, this);
  return *_poisonable;
}

ADot& CharacterStatuses::Petrification() {
  if (_petrifiable) return *_petrifiable;
  _petrifiable = std::make_unique<Petrifiable>(_body, DotMultipleActivationType::Ignore, this);
  _petrifiable->Starts.Add(this, [this](ADot::StartArgs) { _character.PetrifiedChanged.RaiseGuarded(_character); });
  _petrifiable->Ends.Add(this, [this](const ADot::EndArgs&) { _character.PetrifiedChanged.RaiseGuarded(_character); });
  return *_petrifiable;
}

bool CharacterStatuses::CanFreeze() const { return _character.CanFreeze(); }
void CharacterStatuses::Say(const StatusNotice& notice) const { notice.Say(_body); }
void CharacterStatuses::TryBurnOut() { Reactions::TryBurnOut(_body, Fire(), Wind()); }
void CharacterStatuses::TryFrostbite() { Reactions::TryFrostbite(_body, Cold(), Wind()); }

void CharacterStatuses::TryRoot() {
  if (_character.CanRoot()) Roots.TryRoot(Earth(), Water());
}

void CharacterStatuses::OnDeath() {
  if (Ice.IsFrozen()) Ice.BrokeOnIceChucks().Detach();
  for (const Ref<ADot> status : _character.AllDots()) status->Stop();
}

bool CharacterStatuses::IsShelled() const {
  return (Ice.IsFrozen() || IsPetrified()) && !_body.Find<IMaterialInIceOrStone>();
}

void CharacterStatuses::ShatterHitValidation(DamageValidationEventArgs& hit) const {
  if (hit.ModifiedDamage < 1 || !IsShelled() || !ShatterHit::Cracks(hit.CustomData)) return;
  const float scale = ShatterHit::DamageScaleOf(*hit.CustomData.Get<DamageType>());
  hit.ModifiedDamage = RoundToInt(scale * float(hit.ModifiedDamage));
}

void CharacterStatuses::CrackOnHit(const DamageTakenEventArgs& hit) {
  if (!_cracking && hit.Damage > 0 && IsShelled() && ShatterHit::Cracks(hit.CustomData())) CrackFree().Detach();
}

// The shell lasts to the end of the frame, so that all hits of one blow find it.
Task<> CharacterStatuses::CrackFree() {
  _cracking = true;
  const Finally cracked{[&] { _cracking = false; }};
  co_await Wait::FrameEnd(this);
  if (!_character.Health()->IsAlive()) co_return;  // a dead body shatters as a whole instead

  const Vec3 position = _body.Tf().Position();
  if (Ice.IsFrozen()) {
    Ice.End();
    Shell::SpawnCrackChips(ShellKind::Ice, position).Detach();
  }
  if (IsPetrified()) {
    _petrifiable->Stop();
    Shell::SpawnCrackChips(ShellKind::Stone, position).Detach();
  }
}
