// A bow: its limbs bend with the archer's draw, and in the hero's hands it may loose several arrows.
#pragma once
#include <span>
#include <vector>

#include "game/combat/weapons/ranged/ranged_weapon.hpp"

class Animator;
class CharacterAnimator;

class WeaponBow : public RangedWeapon {
 public:
  // Parameters of the archer's animator. The bow's own animator has "draw", too.
  static constexpr Name DrawParameter = "draw", OverdrawParameter = "overdraw";

  static constexpr int FrameOrder = 1;  // after the model has followed the hand

  bool IsAimingAttack = false;  // the hero aims by hand; set it after StartAttack

  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;
  void StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                   LayerMask environmentLayers, const ::AnimationTags& animationTags) override;
  void Nock() { SpawnProjectile(); }
  void Draw();
  bool IsNocked() const { return bool(NockedProjectile()); }

  // The string and the limbs (weapon_bow_pose.cpp).
  void HoldStringWith(const Animator& hero);
  bool HoldsString() const { return bool(_hand); }
  Vec3 Fingers() const;
  Ref<Transform> Grip() const { return _grip; }
  std::span<const Ref<Transform>> BendBones() const { return _bendBones; }
  float HoldOf(float draw, bool nocked) const;  // how far the string follows the fingers, 0 to 1
  static bool Creaks(float before, float now) { return now > 0 && before <= 0; }
  void Pose(float hold, float overdraw);

  void OnFrame() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 protected:
  void InternalShootDirection(Vec3 direction, Ref<Transform> desiredTarget,
                              std::optional<Vec3> desiredTargetPosition) override;
  void ShootExtraArrow(Vec3 direction, Ref<Transform> desiredTarget, std::optional<Vec3> desiredTargetPosition);

 private:
  bool IsInUse() const;
  void TagShot(ShootingProjectileEventArgs shot);
  void CountHit(const HitArgs& hit);
  void Bend(float overdraw);
  void HoldString(float hold);

  Ref<Animator> _animator;
  Ptr<AudioEffect> _draw, _creak;
  float _stringGrabDraw = 0.25f, _overdrawBend = 1, _overdrawBendMax = 20;

  Ref<CharacterAnimator> _characterAnimator;
  Ref<PlayerEquipment> _playerEquipment;  // null unless the bow is the hero's
  Ref<Transform> _hand, _indexFinger, _grip;
  std::vector<Ref<Transform>> _bendBones;
  std::vector<Quat> _restRotations;
  float _overdraw = 0;
};

// Looses a fan of arrows, nearly level with the ground.
class MedusaBossWeaponBow : public WeaponBow {
 public:
  void Describe(Fields& f) override;

 private:
  void InternalShootDirection(Vec3 direction, Ref<Transform> desiredTarget,
                              std::optional<Vec3> desiredTargetPosition) override;
  int _projectilesCount = 8;  // in addition to the first
};
