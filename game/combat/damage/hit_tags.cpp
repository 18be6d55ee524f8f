/*
 * Reads the tags that override a hit's normal damage: whom it must kill, what its final damage is,
 * and how much one blow of a finisher takes.
 */
#include "game/combat/damage/hit_tags.hpp"

bool LethalForTag::IsLethalFor(const DamageValidationEventArgs& args) {
  auto* tag = args.CustomData.Get<LethalForTag>();
  return tag && tag->Victim && tag->Victim == args.Sender;
}

int FixedDamageTag::FinalDamageOf(const DamageValidationEventArgs& args) {
  auto* tag = args.CustomData.Get<FixedDamageTag>();
  return tag ? tag->Damage : args.ModifiedDamage;
}

void FixedDamageTag::Limit(DamageValidationEventArgs& args, int max) {
  // Both values are capped, since FinalDamageOf prefers the tag: a fixed 50 with a max of 20
  // becomes 20.
  args.ModifiedDamage = std::min(args.ModifiedDamage, max);
  // Replaces the tag instead of changing it, since other hits may share it.
  if (FinalDamageOf(args) > max) args.CustomData.Replace(FixedDamageTag{max});
}

int FinisherStageTag::DamageTo(int damage, int health) const {
  // A hit that was reduced to nothing stays harmless, even if HealthLeft is set.
  if (damage < 1) return damage;
  if (HealthLeft >= 0) return std::max(health - HealthLeft, 0);
  const int share = std::max(RoundToInt(float(damage) * Share), 1);
  // At 1 health, a blow that spares life takes 0.
  return SparesLife ? std::min(share, health - 1) : share;
}
