/*
 * Asks PlayerAttacker for a light attack and waits for its AttackPlayed event to report one made
 * with a shield. The request may be answered within the call, later or not at all, so `hasPlayed`
 * decides whether onSuccess is called. Without a shield in either hand the skill is refused before
 * anything starts.
 */
#include "game/masteries/skills/defense/skill_shield_strike.hpp"

#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_ShieldStrike);

namespace {
bool IsShield(Ref<WeaponData> weapon) { return weapon && weapon->IsShield(); }
// Not the opposite of IsShield: an empty hand is neither, so ForcedHand leaves the choice open
// when a shield is the only weapon.
bool IsOther(Ref<WeaponData> weapon) { return weapon && !weapon->IsShield(); }
}  // namespace

bool Skill_ShieldStrike::CanStrike(Ref<WeaponData> right, Ref<WeaponData> left) {
  return IsShield(right) || IsShield(left);
}

std::optional<WeaponData::Hand> Skill_ShieldStrike::ForcedHand(Ref<WeaponData> right, Ref<WeaponData> left) {
  if (IsShield(right) && IsOther(left)) return WeaponData::Hand::Right;
  if (IsShield(left) && IsOther(right)) return WeaponData::Hand::Left;
  return std::nullopt;
}

void Skill_ShieldStrike::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Strike(*owner.Find<Player>(), std::move(onSuccess)).Detach();
}

// The attack may start later or not at all, so the skill is paid for only once the attack plays.
Task<> Skill_ShieldStrike::Strike(Player& hero, Callback<void()> onSuccess) {
  const auto heldIn = [](const PlayerEquipmentSlot* slot) { return slot ? slot->HeldWeaponData() : nullptr; };
  const auto right = heldIn(hero.Equipment().ActiveRightArmSlot()), left = heldIn(hero.Equipment().ActiveLeftArmSlot());
  if (!CanStrike(right, left)) {
    Refuse(LocString("Master", "ShieldBash-Validation"));
    co_return;
  }
  PlayerAttacker& attacker = hero.Attacker();
  bool hasPlayed = false;
  // Subscribed before Attack, since the event may fire inside that call; the wait below is then
  // skipped.
  const Subscription watch = attacker.AttackPlayed.Subscribe(this, [&](PlayerAttackStart& start) {
    if (!start.Weapon || !start.Weapon->Data()->IsShield()) return;  // another attack may have come first
    hasPlayed = true;
    attacker.CommitToBlow();
  });
  attacker.Attack(WeaponData::AttackType::Light, std::nullopt, false, ForcedHand(right, left));
  // The wait has a limit: asked at 10 with a CachedLifetime of 0.4, it gives up after 10.4 without
  // calling onSuccess.
  const double latest = Time::Now() + attacker.CachedLifetime;
  if (!hasPlayed) co_await Wait::Until(this, [&] { return hasPlayed || Time::Now() > latest; });
  if (hasPlayed) onSuccess();
}
