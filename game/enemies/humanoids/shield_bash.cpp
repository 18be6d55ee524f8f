/*
 * Turns a held shield into a weapon for one blow. Roll decides and hands out the shield,
 * PickAnimation names the clip, and Begin opens the shield's attack and waits for the clip's hit
 * event, at which Bash deals the damage through the attacker's volume.
 */
#include "game/enemies/humanoids/shield_bash.hpp"

#include "game/combat/damage/shield_bash_tag.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

namespace {
constexpr float BashWindowSeconds = 0.45f;

void Bash(Shield& shield, MeleeAttacker& volume, std::optional<LayerMask> layers) {
  int physical = 0;
  // Physical pairs of 10 and 4 beside a non-physical 5 become a single Strike of 14; the 5 is
  // dropped.
  for (const DamagePair& pair : shield.ModifiedDamages())
    if (pair.Type.Is(DamageType::Physical)) physical += pair.Value;
  shield.StopAttack();
  shield.OverrideDamages = std::vector<DamagePair>{{DamageType::Strike, physical}};
  // The override must last just for this hit, so it is lifted on leaving the function, however it
  // is left.
  Finally restore{[&] { shield.OverrideDamages.reset(); }};
  EnemyController::MeleeAttack::HitWith(volume, shield, layers);
}
}  // namespace

void ShieldBash::Describe(Fields& f) {
  f("shieldBashChance", _shieldBashChance);
  f("shieldBashAnimations", _shieldBashAnimations);
  f("shieldBashTags", _shieldBashTags);
}

Ref<Shield> ShieldBash::Roll(NpcEquipment& equipment) const {
  // An empty list rules out a bash here, so PickAnimation has something to pick after Roll returns
  // a shield.
  const bool bashes = equipment.IsShielded() && !_shieldBashAnimations.empty() && Random::Value() < _shieldBashChance;
  return bashes ? equipment.LeftArm().Model<Shield>() : nullptr;
}

Name ShieldBash::PickAnimation() const { return RandomItem(_shieldBashAnimations); }

void ShieldBash::Begin(ITransitionResult& bash, Shield& shield, MeleeAttacker& volume,
                       std::optional<LayerMask> layers) const {
  bash.SubscribeForEvent("hit", &shield,
                         [volume = Ref<MeleeAttacker>(&volume), layers](Shield& held) { Bash(held, *volume, layers); });
  shield.StartAttack(BashWindowSeconds, WeaponData::AttackType::Light, nullptr, {}, {},
                     {bash.AnimationData().Animation, _shieldBashTags});
  shield.SetAttackModifiers(1, {ShieldBashTag{}});
}
