/*
 * Adds to a ranged weapon what a bow needs: a draw that follows the archer's animator, a string
 * held by the hero's fingers, and extra arrows. OnFrame passes the draw on to the bow's animator,
 * and OnLateFrame then poses the string and limbs on top. Whether the character has
 * PlayerEquipment divides the hero's bow from others: only his tags its arrows, counts hits and
 * rolls for more. Extra arrows take the same path as the first, so each is cloned, tagged and
 * counted by itself.
 */
#include "game/combat/weapons/ranged/weapon_bow.hpp"

#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/kill_achievements.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/shots.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/hunting/hunting_mastery_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(WeaponBow);
REGISTER_TYPE(MedusaBossWeaponBow);

void WeaponBow::Describe(Fields& f) {
  RangedWeapon::Describe(f);
  f("animator", _animator, Fill::Child);
  f("draw", _draw);
  f("creak", _creak);
  f("stringGrabDraw", _stringGrabDraw);
  f("overdrawBend", _overdrawBend);
  f("overdrawBendMax", _overdrawBendMax);
}

void WeaponBow::Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) {
  RangedWeapon::Initialize(data, character, slot);
  _characterAnimator = character.Find<CharacterAnimator>();
  _playerEquipment = character.Find<PlayerEquipment>();
  // What follows is for the hero alone; for other archers HoldsString stays false and OnLateFrame
  // does nothing.
  if (!_playerEquipment) return;
  if (_characterAnimator) HoldStringWith(_characterAnimator->Animator());
  Hits.Add(this, &WeaponBow::CountHit);
  Shooting.Add(this, &WeaponBow::TagShot);
}

void WeaponBow::StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                            LayerMask environmentLayers, const ::AnimationTags& animationTags) {
  // Cleared so that an earlier attack aimed by hand doesn't tag the arrows of this one.
  IsAimingAttack = false;
  RangedWeapon::StartAttack(duration, attackType, std::move(onHit), hitLayers, environmentLayers, animationTags);
}

void WeaponBow::Draw() {
  SpawnProjectile();
  SoundManager::PlaySfx(Tf().Position(), _draw);
}

// True only if there is a character animator, which OnFrame and OnLateFrame rely on when they read
// it. The hero's bow must also be the one in his active left arm slot.
bool WeaponBow::IsInUse() const {
  if (!_characterAnimator) return false;
  if (!_playerEquipment) return true;
  const IEquipmentSlot* inHand = _playerEquipment->ActiveLeftArmSlot();
  return inHand && inHand->Instance().Get() == this;
}

void WeaponBow::OnFrame() {
  // If the hero is struck down while he draws, the bow may return to his back. The arrow mustn't stay on it.
  if (_playerEquipment && IsNocked() && !IsInUse()) NockedProjectile()->Object().Destroy();
  if (_animator && IsInUse()) _animator->SetFloat(DrawParameter, _characterAnimator->Animator().Float(DrawParameter));
}

void WeaponBow::OnLateFrame() {
  if (!HoldsString() || !IsInUse()) return;
  const Animator& archer = _characterAnimator->Animator();
  const float overdraw = archer.Float(OverdrawParameter);
  // Stores the new overdraw while comparing it with the last, so the creak sounds once as it
  // leaves zero: from 0 to 0.1 it plays, from 0.1 to 0.2 it doesn't.
  if (Creaks(std::exchange(_overdraw, overdraw), overdraw)) SoundManager::PlaySfx(Tf().Position(), _creak);
  Pose(HoldOf(archer.Float(DrawParameter), IsNocked()), overdraw);
}

void WeaponBow::InternalShootDirection(Vec3 direction, Ref<Transform> desiredTarget,
                                       std::optional<Vec3> desiredTargetPosition) {
  // The first arrow uses up the nocked one; the extra ones are cloned on the spot.
  RangedWeapon::InternalShootDirection(direction, desiredTarget, desiredTargetPosition);
  if (!_playerEquipment) return;

  if (auto hunting = Facade::GetMasteryData<HuntingMasteryData>()) {
    for (const auto& node : {hunting->BowDoubleShot, hunting->BowTripleShot, hunting->BowQuadroShot}) {
      // Each arrow depends on the one before: if the double shot has luck and the triple shot
      // doesn't, two arrows fly and the quadro shot isn't tried.
      if (!node || !node->HasLuck()) break;
      ShootExtraArrow(direction, desiredTarget, desiredTargetPosition);
    }
  }
  // Independent of the rolls above, so with all of them lucky five arrows fly.
  if (auto hero = _character->Find<Player>(); hero && hero->UniqueMechanics().Has<UM_MedusaQuiver>())
    ShootExtraArrow(direction, desiredTarget, desiredTargetPosition);
}

void WeaponBow::ShootExtraArrow(Vec3 direction, Ref<Transform> desiredTarget,
                                std::optional<Vec3> desiredTargetPosition) {
  // Names the base class to get past the override, which would otherwise roll for further arrows
  // with each extra one.
  RangedWeapon::InternalShootDirection(Shots::Aside(direction), desiredTarget, desiredTargetPosition);
}

void WeaponBow::TagShot(ShootingProjectileEventArgs shot) {
  const auto hunting = Facade::GetMasteryData<HuntingMasteryData>();
  const auto pierce = hunting ? hunting->ShieldPierceBow : nullptr;
  // Shooting is raised for each arrow, so each has its own chance to pierce.
  if (pierce && pierce->HasLuck()) shot.Projectile->CustomDamageData.Add(PierceShieldTag{pierce->Pierce()});
  if (IsAimingAttack) shot.Projectile->CustomDamageData.Add(BowAimingAttack{});
}

void WeaponBow::CountHit(const HitArgs& hit) {
  if (hit.Health && Facade::AchievementsProvider) Facade::AchievementsProvider->Increment("bow-hits", 1).Detach();
  // Hitting anything but a character with an AI, such as a wall, sets the count back to zero.
  if (!hit.Health || !hit.Health->Find<AI>()) KillAchievements::ManualAimKilled = 0;
}

void MedusaBossWeaponBow::Describe(Fields& f) {
  WeaponBow::Describe(f);
  f("projectilesCount", _projectilesCount);
}

void MedusaBossWeaponBow::InternalShootDirection(Vec3 direction, Ref<Transform> desiredTarget,
                                                 std::optional<Vec3> desiredTargetPosition) {
  const Vec3 level = Normalized(Flat(direction));
  WeaponBow::InternalShootDirection(level, desiredTarget, desiredTargetPosition);
  // Every arrow is turned from the same level direction, not from the arrow before, so the fan
  // stays within about 10 degrees to either side. With the default of 8, nine arrows fly.
  for (int i = 0; i < _projectilesCount; ++i) ShootExtraArrow(level, desiredTarget, desiredTargetPosition);
}
