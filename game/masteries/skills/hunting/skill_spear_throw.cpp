/*
 * Plays the throw for the hand that holds the spear and, at the "Shoot" event, launches one to
 * three copies of it. The first flies along the aim, and the others are turned aside if the
 * mastery nodes have luck. The spear stays in its slot and is only hidden for a moment. A static
 * count numbers the throws and marks each copy.
 */
#include "game/masteries/skills/hunting/skill_spear_throw.hpp"

#include "engine/core/start_up.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/scaled_damage.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/shots.hpp"
#include "game/masteries/hunting/hunting_mastery_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/thrown_weapon.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Skill_SpearThrow);
// The count is static and outlives any single skill object, so it has to be set back explicitly.
START_UP(ResetStatics, &Skill_SpearThrow::StaticInitialize);

void Skill_SpearThrow::OnCreated() {
  PlayerSkillBase::OnCreated();
  Assets::Load<Template>("SpearProjectile").ReleaseWith(Object());  // the first throw doesn't wait for it
}

void Skill_SpearThrow::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Throw(*owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_SpearThrow::Throw(Player& hero, Callback<void()> onSuccess) {
  constexpr float HiddenSeconds = 0.55f;
  if (!CanThrow(hero.Equipment().ActiveHands())) {
    Refuse(LocString("Master", "SpearThrow-Validation"));
    co_return;
  }
  const auto spear = WeaponInTurn::Of(hero.Equipment(), _throwsCount, {ItemCategory::Spear});
  if (!spear) co_return;
  const auto projectile = co_await Assets::Load<Template>("SpearProjectile").ReleaseWith(Object()).Wait();
  const auto state = hero.Animator()->PlayLocked(spear->Hand == WeaponData::Hand::Left ? StateLeft : StateRight);
  if (!state->EntranceSuccess()) co_return;
  ThrownWeapon::TurnToAim(hero);
  // The spear was chosen before the loading and the animation, so it is checked once more before
  // it is used.
  if (!co_await state->WaitForEvent("Shoot") || !Alive() || !ThrownWeapon::CanLetGo(hero, *spear)) co_return;

  // Raised before the copies are made, because ShootProjectile writes it into them. Copies of one
  // throw thus share an ID, and the first throw after a reset has 1.
  ++_throwsCount;
  onSuccess();
  SoundManager::PlaySfx2D("AudioEffect-male-jump").Detach();
  SoundManager::PlaySfx2D("AudioEffect-spear-throw").Detach();

  const Projectile& model = *projectile->Get<Projectile>();
  const Vec3 aim = ThrownWeapon::Aim(hero, spear->Weapon->Tf());
  ShootProjectile(hero, *spear, model, aim);
  const auto tree = Facade::GetMasteryData<HuntingMasteryData>();
  for (const auto& node : {tree->SpearDoubleShot, tree->SpearTripleShot}) {
    // The third spear is tried only if the second had luck. With independent chances of 0.5 and
    // 0.4, three spears fly in 0.2 of the throws and exactly two in 0.3.
    if (!node->HasLuck()) break;
    ShootProjectile(hero, *spear, model, Shots::Aside(aim));
  }
  // Comes last, after the aim and the copies have been taken from the spear in his hand.
  ThrownWeapon::Hide(spear->Slot, HiddenSeconds).Detach();
}

void Skill_SpearThrow::ShootProjectile(Player& hero, const WeaponInTurn& spear, const Projectile& projectile,
                                       Vec3 direction) const {
  constexpr float Speed = 20, PointBlankDistance = 2;
  const auto tree = Facade::GetMasteryData<HuntingMasteryData>();
  const float scale = tree->SpearThrow->PhysicalDamageScale();

  Projectile& thrown = ThrownWeapon::Make(hero, spear, projectile);
  // Changes the damage of this copy, not of the spear itself; types that aren't physical stay as
  // they are.
  for (DamagePair& pair : thrown.Damage)
    if (pair.Type.Is(DamageType::Physical)) pair = Scaled(pair, scale);
  // Luck is asked for each copy, so one spear of a throw may pierce shields while another doesn't.
  if (tree->ShieldPierceSpear->HasLuck())
    thrown.CustomDamageData.Add(PierceShieldTag{tree->ShieldPierceSpear->Pierce()});
  thrown.CustomDamageData.Add(SpearThrowId{_throwsCount});
  thrown.GravityScale = 1;
  // Launched only when damage, tags and gravity are set, since at point-blank distance a hit may
  // come at once.
  ThrownWeapon::Launch(hero, spear, thrown, direction * Speed, PointBlankDistance);
}
