/*
 * Runs a ground slam as one coroutine that moves on with the animation events "jump", "attack" and
 * "hit". At the hit, the point and the damages are copied into a Blow, which strikes at once and,
 * if the echo node is active, again two seconds later, when debris may fly as well. A failed check
 * or wait ends the slam early, and onSuccess is called only after the first strike.
 */
#include "game/masteries/skills/defense/skill_mace_ground_slam.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/core/random.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/explosion.hpp"
#include "game/combat/damage/scaled_damage.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/masteries/skills/defense/finishing_skill.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/thrown_weapon.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Skill_MaceGroundSlam);

void Skill_MaceGroundSlam::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Slam(*owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_MaceGroundSlam::Slam(Player& hero, Callback<void()> onSuccess) {
  constexpr float SwingSeconds = 1, Shake = 0.375f;
  if (!CanSlam(hero.Equipment().ActiveHands())) {
    Refuse(LocString("Master", "MaceGroundSlam-Validation"));
    co_return;
  }
  const auto mace = WeaponInTurn::Of(hero.Equipment(), _slams, {ItemCategory::Axe, ItemCategory::Mace});
  if (!mace) co_return;
  const bool isLeft = mace->Hand == WeaponData::Hand::Left;
  const auto state = PlayFinishingSkill(hero, isLeft ? AnimationNameL : AnimationNameR);
  if (!state->EntranceSuccess()) co_return;
  ThrownWeapon::TurnToAim(hero, PlayerMover::AimingMode::CharacterPlane);

  if (!co_await state->WaitForEvent("jump")) co_return;
  SoundManager::PlaySfx2D("AudioEffect-male-jump").Detach();

  // The leap takes time, so the weapon is checked again here and after the hit before it is used.
  if (!co_await state->WaitForEvent("attack") || !ThrownWeapon::CanLetGo(hero, *mace)) co_return;
  // Counted only once the swing begins, so a slam broken off earlier passes the same number to
  // WeaponInTurn::Of next time.
  ++_slams;
  // The aim may have moved during the leap, so he turns a second time.
  ThrownWeapon::TurnToAim(hero, PlayerMover::AimingMode::CharacterPlane);
  const PlayerAttacker& attacker = hero.Attacker();
  mace->Weapon->StartAttack(SwingSeconds, WeaponData::AttackType::Heavy, nullptr, attacker.TargetLayers(),
                            attacker.EnvironmentLayers(), {});

  const bool lands = co_await state->WaitForEvent("hit");
  // Comes before the checks that may return, so the attack is also stopped when the "hit" event
  // never arrives. The weapon may have been destroyed during the wait.
  if (mace->Weapon) mace->Weapon->StopAttack();
  if (!lands || !Alive() || !ThrownWeapon::CanLetGo(hero, *mace)) co_return;
  const Blow blow = BlowOf(hero, *mace->Weapon);
  Strike(blow, Shake, false);
  // Echo takes the Blow by value and is detached, so its copy doesn't depend on this coroutine.
  if (Facade::GetMasteryData<DefenseMasteryData>()->MaceGroundSlamEcho->IsActive()) Echo(blow).Detach();
  onSuccess();
}

// Fixes the blow's values at the moment of impact, so the echo repeats them even if the weapon
// changes later. Only physical damage goes in: with a share of 1.5, 20 physical and 10 of another
// type become 30 physical alone.
Skill_MaceGroundSlam::Blow Skill_MaceGroundSlam::BlowOf(Player& hero, ::Weapon& weapon) const {
  constexpr float Ahead = 1.7f;
  const Transform* tip = weapon.Tf().FindChild("tip");
  // A weapon without a child named "tip" strikes 1.7 units ahead of the skill's own transform.
  Blow blow{&hero, &weapon, tip ? tip->Position() : Tf().Position() + Tf().Forward() * Ahead};
  const float share = Data.As<DefenseMastery_MaceGroundSlam>()->DamagePercentage();
  for (const DamagePair& pair : weapon.ModifiedDamages())
    if (pair.Type.Is(DamageType::Physical)) blow.Damages.push_back(Scaled(pair, share));
  return blow;
}

void Skill_MaceGroundSlam::Strike(const Blow& blow, float shake, bool isEcho) {
  constexpr float Radius = 1.5f, PushForce = 150, FxSeconds = 5;
  blow.Hero->CameraImpulse().FireAt(blow.Point, Vec3::One * shake);

  // Only the first strike counts as a hit of the weapon. The echo hurts through the explosion
  // alone, so listeners of the weapon's hits don't react twice.
  const auto tellOfHit = [&](Collider& collider, Health& health) {
    if (!isEcho && blow.Weapon)
      blow.Weapon->FireHit({.Health = &health, .Collider = &collider, .HitPoint = {blow.Point, Vec3::Up}});
  };
  SceneObject& hero = blow.Hero->Object();
  Explosion::Explode({.Position = blow.Point,
                      .Radius = Radius,
                      .PushForce = PushForce,
                      .Layers = blow.Hero->Attacker().TargetLayers(),
                      .Damager = {&hero, &hero},
                      .Damages = blow.Damages},
                     tellOfHit);
  Effects::Play("MaceGroundSlam-ExplosionVfx", {blow.Point}, FxSeconds).Detach();
  SoundManager::PlaySfx("AudioEffect-rock-monster-hit-2", blow.Point).Detach();
}

Task<> Skill_MaceGroundSlam::Echo(Blow blow) {
  constexpr float Delay = 2, Shake = 0.1875f;
  Effects::Play("MaceGroundSlam-SlamEchoVfx", {blow.Point}, Delay).Detach();
  // The wait is tied to the hero, not to the skill or the weapon, so the echo comes even if those
  // are gone. Strike uses `Hero` without a check and relies on this.
  co_await Wait::Seconds(Delay, blow.Hero);
  Strike(blow, Shake, true);
  // Asked after the delay, so what counts is whether the node is active at the echo, not at the
  // slam.
  if (Facade::GetMasteryData<DefenseMasteryData>()->SlamEchoDebris->IsActive()) ThrowDebris(blow);
}

void Skill_MaceGroundSlam::ThrowDebris(const Blow& blow) {
  constexpr float Height = 0.7f;
  const auto node = Facade::GetMasteryData<DefenseMasteryData>()->SlamEchoDebris;
  const auto model = Assets::Load<Template>("GroundSlamDebrisProjectile").WaitNow();
  for (int i = 0; i < node->DebrisCount(); ++i) {
    Projectile& stone = Clone(*model->Get<Projectile>(), Place::At(blow.Point + Vec3::Up * Height));
    RangedWeapon::InitializeProjectile(stone, nullptr, &blow.Hero->Object(), blow.Weapon, nullptr, true);
    // Set after InitializeProjectile, so that the node's damage replaces whatever that call has
    // put there.
    stone.Damage = {node->DebrisDamage()};
    stone.GravityScale = 1;
    // Turning about the vertical axis keeps Forward level, so each stone leaves sideways from 0.7
    // above the point and gravity pulls it down.
    const Quat turn = Quat::AngleAxis(Random::Float(0, 360), Vec3::Up);
    stone.Shoot(turn * Vec3::Forward * float(Random::Int(15, 25)));
  }
}
