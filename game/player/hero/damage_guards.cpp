#include "game/player/hero/damage_guards.hpp"

#include "game/combat/health/mana.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/defence/health_price_tag.hpp"
#include "game/player/input/player_input.hpp"
#include "game/services/facade.hpp"

Player::DamageGuards::DamageGuards(Player& player) : Entity(&player), _player(player) {
  using enum DamageValidationId;
  auto& chain = player.Health()->DamageValidation;
  chain.Add(FirstSelf, this, &DamageGuards::GuardInvulnerable);
  chain.Add(LethalGuard, this, &DamageGuards::AskLethalGuards);
  chain.Add(LastSelf, this, &DamageGuards::LastSelfDamageValidation);
  player.ManaPool().DamageValidation.Add(FirstSelf, this, &DamageGuards::SelfValidateManaDamage);
  player.ManaPool().CanDeadReceiveDamage = true;
}

// While his input is off, as after a respawn, the hero can't defend himself, and the loading screen may still hide him.
void Player::DamageGuards::GuardInvulnerable(DamageValidationEventArgs& hit) const {
  if (_player.Invulnerability.IsActive() || !_player.Input().Enabled()) FixedDamageTag::Limit(hit, 0);
}

// Life that the hero pays, in place of mana or for a power, never kills him: at least one point is left, so no lethal
// guard is used up by it.
void Player::DamageGuards::AskLethalGuards(DamageValidationEventArgs& hit) const {
  if (hit.CustomData.Has<HealthPriceTag>())
    hit.ModifiedDamage = std::min(hit.ModifiedDamage, _player.Health()->Value() - 1);
  _player.LethalGuards.RaiseGuarded(hit);
}

void Player::DamageGuards::LastSelfDamageValidation(DamageValidationEventArgs& hit) const {
  hit.ModifiedDamage = std::max(hit.ModifiedDamage, 0);  // no rule turns a hit into healing
}

void Player::DamageGuards::SelfValidateManaDamage(DamageValidationEventArgs& price) const {
  const auto spirit = Facade::GetMasteryData<SpiritMasteryData>();
  const int missing = price.ModifiedDamage - _player.ManaPool().Value();
  if (missing <= 0 || !spirit || !spirit->LifeChanneling || spirit->LifeChanneling->CurrentLevel() < 1) return;
  price.ModifiedDamage -= missing;
  _player.Health()->TakeDamage(RoundToInt(spirit->LifeChanneling->DamagePercentage() * float(missing)), nullptr,
                               {spirit->LifeChanneling, HealthPriceTag{}});
}
