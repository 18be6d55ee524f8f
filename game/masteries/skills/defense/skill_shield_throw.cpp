/*
 * Plays a throw and, at its release, sends off a projectile made from the shield while `_away`
 * keeps the slot for AwayTime. The copy is destroyed after the same time. Its Hit event leads to
 * OnHit, which lets the first hit on a character with Health through to Reward. Hero and shield
 * may change during the waits, so they are checked again before the shield leaves the hand.
 */
#include "game/masteries/skills/defense/skill_shield_throw.hpp"

#include "engine/physics/simple_colliders.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/scaled_damage.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/skills/defense/finishing_skill.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/thrown_weapon.hpp"

REGISTER_TYPE(Skill_ShieldThrow);

void Skill_ShieldThrow::OnCreated() {
  PlayerSkillBase::OnCreated();
  Assets::Load<Template>("ShieldProjectile").ReleaseWith(Object());  // the first throw doesn't wait for it
}

void Skill_ShieldThrow::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  ThrowShield(*owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_ShieldThrow::ThrowShield(Player& hero, Callback<void()> onSuccess) {
  const auto shield = WeaponInTurn::Of(hero.Equipment(), _throws, {ItemCategory::Shield});
  if (!shield) {
    // If a shield is away, the hero does own one, so the text speaks of a cooldown instead of a
    // missing shield.
    Refuse(LocString("Master", _away.IsEmpty() ? Name("ShieldBash-Validation") : Name("Is on cooldown")));
    co_return;
  }
  const auto projectile = co_await Assets::Load<Template>("ShieldProjectile").ReleaseWith(Object()).Wait();
  // Loading may take a while, so whether he can act is asked after it and not before.
  if (!MasteryTargeting::CanAct(hero)) {
    Refuse();
    co_return;
  }
  const bool isLeft = shield->Hand == WeaponData::Hand::Left;
  const auto state = PlayFinishingSkill(hero, isLeft ? LeftHandState : RightHandState);
  if (!state->EntranceSuccess()) co_return;
  ThrownWeapon::TurnToAim(hero);
  if (!co_await ThrownWeapon::WaitForRelease(*this, state)) co_return;

  co_await Wait::To(Phase::FrameEnd, this);  // the arm has its pose by then
  // The last check before onSuccess: a throw that fails here is neither counted nor reported as a
  // success.
  if (!ThrownWeapon::CanLetGo(hero, *shield) || shield->Slot->IsShieldThrown()) co_return;
  ++_throws;
  onSuccess();
  SoundManager::PlaySfx2D("AudioEffect-male-jump").Detach();
  SoundManager::PlaySfx2D("AudioEffect-spear-throw").Detach();
  // Done before `_away` takes over the slot, because the aim, the start and the damage are read
  // from the shield in his hand.
  Throw(hero, *shield, *projectile->Get<Projectile>());
  _away.Keep(shield->Slot, Data.As<DefenseMastery_ShieldBash>()->AwayTime()).Detach();
}

void Skill_ShieldThrow::Throw(Player& hero, const WeaponInTurn& shield, const Projectile& projectile) {
  const auto& node = *Data.As<DefenseMastery_ShieldBash>();
  const Vec3 aim = ThrownWeapon::Aim(hero, shield.Weapon->Tf());
  Projectile& thrown = ThrownWeapon::Make(hero, shield, projectile, Pose{CenterOf(*shield.Weapon)});
  thrown.Damage =
      DamageOf(shield.Weapon->ModifiedDamages(), node.ShieldDamagePercentage(), node.AdditionalFlatDamage());
  thrown.GravityScale = node.GravityScale();
  thrown.CustomDamageData.Add(WeaponData::AttackType::Heavy);
  thrown.CustomDamageData.Add(Make<KickAttackTag>(hero.Tf().Forward()));
  // `rewarded` lives inside this handler, so each thrown copy has its own and it lasts from hit to
  // hit. `mutable` lets OnHit change it.
  thrown.Hit.Add(this, [this, &hero, rewarded = false](const HitInfo& hit) mutable { OnHit(hero, hit, rewarded); });
  thrown.Object().Destroy(node.AwayTime());  // when the shield itself is back
  ThrownWeapon::Launch(hero, shield, thrown, aim * node.Speed(), node.PointBlankDistance());
}

// The copy starts from the middle of the shield's box collider, turned and moved with the shield.
// Without such a box, the shield's own position has to do.
Vec3 Skill_ShieldThrow::CenterOf(const Weapon& shield) {
  const auto face = shield.FindBelow<ShieldCollider>();
  const auto box = face ? face->Collider().As<BoxCollider>() : nullptr;
  return box ? box->Tf().ToWorld(box->Center()) : shield.Tf().Position();
}

std::vector<DamagePair> Skill_ShieldThrow::DamageOf(std::span<const DamagePair> shield, float factor, DamagePair flat) {
  std::vector<DamagePair> damages;
  // A default `flat` adds nothing, so it counts as merged from the start and no empty entry is
  // appended.
  bool isMerged = flat == DamagePair();
  for (DamagePair pair : shield) {
    float value = float(pair.Value) * factor;
    if (pair.Type == flat.Type) {
      // Added after the factor, so `flat` isn't scaled, and rounded only once: 13 at a factor of
      // 0.8 plus 5 is 15.4, which becomes 15.
      value += float(flat.Value);
      isMerged = true;
    }
    pair.Value = RoundToInt(value);
    damages.push_back(pair);
  }
  // The shield has no damage of this type, so the flat damage gets an entry of its own.
  if (!isMerged) damages.push_back({flat.Type, flat.TotalValue()});
  return damages;
}

void Skill_ShieldThrow::OnHit(Player& hero, const HitInfo& hit, bool& rewarded) {
  // Hits on walls or on things without Health leave `rewarded` unset, so a later hit on a
  // character can still earn the reward.
  if (rewarded || !hit.Collider || !hit.Collider->FindAbove<CharacterBase>() || !hit.Collider->FindAbove<Health>())
    return;
  rewarded = true;
  Reward(hero);
}

void Skill_ShieldThrow::Reward(Player& hero) const {
  const auto tree = Data->Mastery().As<DefenseMasteryData>();
  hero.ManaPool().Heal(Data.As<DefenseMastery_ShieldBash>()->ManaRestore());
  // A share of his maximum health: 0.05 of 200 heals 10. A share that rounds to 0 skips the call.
  const int health = RoundToInt(tree->FullShieldBashRestoreHp() * float(hero.Health()->MaxValue()));
  if (health > 0) hero.Health()->Heal(health);
  // This skill is left out, or a hit would end the cooldown of the very throw that caused it.
  for (const auto skill : hero.FindAll<PlayerSkillBase>())
    if (skill.Get() != this) skill->RestoreCooldown();
}
