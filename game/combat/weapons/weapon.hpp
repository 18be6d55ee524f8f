// A weapon in somebody's hand: its damage, the choice of the next attack animation, and the events of its hits.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/animation/animation_event.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/combat/weapons/equipment.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/combat/weapons/weapon_tags.hpp"

class Health;
class PlayerEquipment;

struct DamagePart {  // one of the contributions to a weapon's damage
  IEquipmentSlot* Slot = nullptr;
  DamagePair Pair;
};

class Weapon : public Equipment, public IDamager, public AnimationReceiver {
 public:
  struct HitArgs {
    static constexpr Name HitCollidersCall = "HitCollidersCall";

    Ref<::Weapon> Weapon;
    Ref<::Health> Health;
    Ref<::Collider> Collider;
    HitPointInfo HitPoint;
    Ref<IDamager> Damager;  // the projectile; null for a blow
    Name CustomData;        // HitCollidersCall if the hit came from HitColliders, not from the blade's trigger
    bool Damaged = false;

    bool HitHp() const { return bool(Health); }
    bool HitEnv() const { return !Health && Collider; }
  };
  using HitHandler = Callback<void(const HitArgs&)>;

  Event<const HitArgs&> Hits;                       // raised after the handler that StartAttack() got
  Event<const AnimationEvent&> AnimatorEventFired;  // of the hero's attack with it

  float AttackDamageScale = 1;  // like AttackHitData, for the current attack only
  Tags AttackHitData;
  std::optional<std::vector<DamagePair>> OverrideDamages;  // if set, ModifiedDamages() returns it unchanged

  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;
  Task<bool> WhenInitialized() const { return _initCompleter.Task(); }
  Ref<WeaponData> Data() const { return _data; }
  IEquipmentSlot* Slot() const { return _slot.Get(); }
  Ref<IInventoryItem> Item() const;  // the one in the slot, or null
  Ref<SceneObject> Owner() const override { return _character; }
  Ref<SceneObject> DamagerObject() const override { return &Object(); }

  // An attack.
  virtual void StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                           LayerMask environmentLayers, const ::AnimationTags& animationTags);
  void SetAttackModifiers(float damageScale, Tags hitData = {});  // call it after StartAttack, which resets them
  virtual void StopAttack() { DisableColliders(); }
  virtual void DisableColliders();
  WeaponData::AttackType AttackType() const { return _attackType; }
  const ::AnimationTags& AnimationTags() const { return _animationTags; }
  std::span<const Ref<Collider>> Colliders() const { return _colliders; }
  void FireHit(HitArgs args);
  void ReduceDurability(float scaler);  // only the hero's weapons wear

  // Returns the next animation in a chain of attacks. All lists share one index. An empty list is logged as an error,
  // and an empty name is returned.
  Name GetNextAnimation(WeaponData::Hand hand, WeaponData::AttackType attackType);
  Name GetNextAnimation(std::span<const Name> animations);
  void ResetAnimation() { _animationIndex = -1; }
  int AnimationIndex() const { return _animationIndex; }

  // Damage: that of the definition, the item's modifiers and the wearer's jewels, one pair for each kind.
  std::span<const DamagePair> RawDamages() const { return _rawDamages; }
  std::vector<DamagePair> ModifiedDamages() const;  // after wear
  bool DealsNonPhysicalDamage() const;
  virtual void ReinitializeDamages();
  std::vector<DamagePair> CalculateModifiedDamage() const;
  static std::vector<DamagePair> MergeDamage(const WeaponData& data, IEquipmentSlot* slot,
                                             Ref<PlayerEquipment> playerEquipment,
                                             std::vector<DamagePart>* parts = nullptr);

  // Returns the weapon behind a hit, or null: the damager itself, the weapon that shot it, or the one of a paired
  // attack.
  static Ref<WeaponData> DataOf(Ref<SceneObject> damager);
  static Ref<Weapon> Striking(Ref<SceneObject> damager, const DamageValidationEventArgs* args);
  static Ref<Weapon> Striking(const DamageValidationEventArgs& args) { return Striking(args.Damager, &args); }
  static Ref<Weapon> Striking(const DamageTakenEventArgs& hit) {
    return Striking(hit.Damager, hit.ValidationArgs.Get());
  }
  static Ref<Weapon> OtherStriking(const DamageValidationEventArgs& args);

  bool OnAnimationEvent(Name function, const AnimationEvent& event) override;
  void Describe(Fields& f) override;

 protected:
  std::vector<Ref<Collider>> _colliders;  // StartAttack switches them on, Initialize and StopAttack off
  Ref<WeaponData> _data;                  // set in files for weapons that no slot holds, such as fists
  Ref<SceneObject> _character;
  LayerMask _hitLayers, _environmentLayers;

 private:
  void FollowSlots(PlayerEquipment& equipment);
  Task<> RenewElementalDamages();

  Ref<IEquipmentSlot> _slot;
  WeaponData::AttackType _attackType = WeaponData::AttackType::Light;
  ::AnimationTags _animationTags;
  HitHandler _onHit;
  int _animationIndex = -1;
  std::vector<DamagePair> _rawDamages;
  CompletionSource<bool> _initCompleter{this};
};
