/*
 * Turns the events of a leap's animation into swings of one or two weapons and remembers who was
 * hit. Follow() ties the events to Begin() and End(); Strike() begins whatever hasn't begun and
 * hits one body directly. Finish() has to come last, to end open swings and take back the
 * modifiers.
 */
#include "game/masteries/skills/warfare/leap_strike_swing.hpp"

#include "game/animation/transition_result.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/attack/player_attacker.hpp"

LeapStrikeSwing::LeapStrikeSwing(PlayerAttacker& attacker, Ref<MeleeWeapon> right, Ref<MeleeWeapon> left,
                                 AnimationTags::Tag tags)
    : _attacker(&attacker), _tags{.Tags = tags}, _blades{Blade{right}, Blade{left}} {}

void LeapStrikeSwing::Follow(ITransitionResult& leaping) {
  // Events without a side mean the right weapon or, if there is none, the left.
  leaping.SubscribeForEvent("attack", this, [this] { Begin(Single()); });
  leaping.SubscribeForEvent("attack-right", this, [this] { Begin(_blades[0]); });
  leaping.SubscribeForEvent("attack-left", this, [this] { Begin(_blades[1]); });
  leaping.SubscribeForEvent("hit", this, [this] { End(Single()); });
  leaping.SubscribeForEvent("hit-right", this, [this] { End(_blades[0]); });
  leaping.SubscribeForEvent("hit-left", this, [this] { End(_blades[1]); });
}

void LeapStrikeSwing::Begin(Blade& blade) {
  // HasBegun is set only once the weapon and the attacker are known to exist, and is never reset,
  // so a later event or Strike() can't begin the same swing twice.
  if (!blade.Weapon || !_attacker || std::exchange(blade.HasBegun, true)) return;
  blade.Weapon->HitTarget.Add(this, [this](MeleeWeapon&, Health& health) { AddUnique(_hit, Ref<Health>(&health)); });
  _attacker->BeginSwing(*blade.Weapon, WeaponData::AttackType::Heavy, _tags);
  blade.Weapon->SetAttackModifiers(1, {UnparriableTag{}});
  blade.IsSwinging = true;
}

void LeapStrikeSwing::End(Blade& blade) const {
  // Clearing the flag as it is read keeps Finish() from ending a swing again that an event has
  // already ended.
  if (std::exchange(blade.IsSwinging, false) && blade.Weapon && _attacker) _attacker->EndSwing(*blade.Weapon);
}

void LeapStrikeSwing::Strike(Ref<Collider> body) {
  for (Blade& blade : _blades) {
    // Does nothing if the animation has already begun this swing; the hit below follows either
    // way.
    Begin(blade);
    if (blade.Weapon) blade.Weapon->HitColliders({&body, 1}, WeaponData::AttackType::Heavy);
  }
}

bool LeapStrikeSwing::HasHit(Ref<Health> health) const { return health && Contains(_hit, health); }

void LeapStrikeSwing::Finish() {
  for (Blade& blade : _blades) {
    End(blade);
    // If another attack has set modifiers of its own meanwhile, they must stay.
    if (blade.HasBegun && blade.Weapon && blade.Weapon->AttackHitData.Has<UnparriableTag>())
      blade.Weapon->SetAttackModifiers(1);
  }
}
