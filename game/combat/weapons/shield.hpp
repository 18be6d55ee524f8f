// A shield: solid against arrows while it is carried, a weapon during a bash.
#pragma once
#include <vector>

#include "game/combat/weapons/melee_weapon.hpp"

class ShieldCloth;

class ShieldCollider : public Component {  // holds the collider that blocks
 public:
  Ref<::Collider> Collider() const { return _collider; }
  void Describe(Fields& f) override { f("collider", _collider, Fill::Self); }

 private:
  Ref<::Collider> _collider;
};

class Shield : public MeleeWeapon {
 public:
  Ref<AudioEffect> BlockedSfx() const { return _blockedSfx; }

  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;
  void StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                   LayerMask environmentLayers, const ::AnimationTags& animationTags) override;
  void DisableColliders() override;

  void RestoreShieldCollider();
  static void RestoreCollider(Collider& collider);  // solid, except to enemies and to things that break or are pushed

  void OnCollisionEnter(const Collision& collision) override;
  void Describe(Fields& f) override;

 private:
  Ref<ShieldCollider> _collider;
  std::vector<Ref<ShieldCloth>> _cloths;
  Ptr<AudioEffect> _blockedSfx;
};
