// A pool of whole points (life, mana, stamina, a shield) and the two chains through which it is hurt and healed.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/combat/damage/damage_type.hpp"
#include "game/combat/damage/damage_validation_id.hpp"
#include "game/combat/damage/damager.hpp"
#include "game/combat/health/validation_chain.hpp"
#include "game/core/extra_values_collection.hpp"

class HealthBase : public Component {
 public:
  using CustomData = Tags;  // what a hit means: `Get<DamageType>()`, `Has<UnblockableTag>()`, `Add(…)`, `Replace(…)`

  // A hit on its way through the chain. Handlers change `ModifiedDamage` and the tags.
  struct DamageValidationEventArgs : Shared {
    Ref<HealthBase> Sender;
    Tags CustomData;
    Ref<SceneObject> Damager, Owner;
    int OriginalDamage = 0, ModifiedDamage = 0;
  };
  struct DamageTakenEventArgs {
    Ref<HealthBase> Sender;
    float Damage = 0;  // what the chain left of the hit, also if the pool had less
    Ref<SceneObject> Damager, Owner;
    Ptr<DamageValidationEventArgs> ValidationArgs;

    const Tags& CustomData() const;  // those of the hit; none for a record that was made by hand without one
  };
  struct HealValidationEventArgs {
    Tags CustomData;
    int OriginalHeal = 0, ModifiedHeal = 0;
  };
  struct HpChangedEventArgs {
    Ref<HealthBase> Sender;
    float OldValue = 0, NewValue = 0;
  };
  using DamageValidationEventHandler = Callback<void(DamageValidationEventArgs&)>;

  ValidationChain<DamageValidationId, DamageValidationEventArgs> DamageValidation;
  ValidationChain<HealValidationId, HealValidationEventArgs> HealValidation;

  Event<const HpChangedEventArgs&> MaxValueChanged, ValueChanged;
  Event<const DamageTakenEventArgs&> DamageTaken;  // for every hit that wasn't refused, also of no damage
  Event<const DamageTakenEventArgs&> Death;        // once a life, and only by a hit or by Kill
  Event<HealthBase&> Restored, LockedMaxValueChanged;

  ExtraValuesCollection MaxValueScaler{this};     // factors of the maximum
  ExtraValuesCollection LockedMaxValueAdd{this};  // summands of the part of the maximum that can't be filled
  bool CanDeadReceiveDamage = false;

  int Value() const { return _value; }
  void SetValue(int value);
  int MaxValue() const;
  void SetMaxValue(int unscaled);
  int LockedMaxValue() const;  // one point at least stays free
  bool IsAlive() const { return _value > 0; }
  float NormalizedValue() const;  // 0 for a pool without size
  float CurrentPercent() const { return NormalizedValue(); }

  bool IsInvulnerable() const { return _isInvulnerable; }
  void SetInvulnerable(bool invulnerable) { _isInvulnerable = invulnerable; }
  bool IsImmortal() const { return _isImmortal; }  // never falls below 1
  void SetImmortal(bool immortal) { _isImmortal = immortal; }

  // `TakeDamage(12, this, {DamageType::Slash, UnblockableTag{}})`. None if an empty pool refused the hit.
  Ptr<DamageValidationEventArgs> TakeDamage(int damage, DamageSource damager = nullptr, Tags customData = {});
  // The same in two steps, for those who add their tags in between.
  Ptr<DamageValidationEventArgs> BeginTakeDamage(int damage, DamageSource damager);
  Ptr<DamageValidationEventArgs> FinishTakeDamage(Ptr<DamageValidationEventArgs> args, DamageSource damager);

  void Heal(int addValue);  // brings an empty pool back to life; a negative amount lowers it without a death
  void HealPercents(float percents01);
  void Kill(Tags customData = {});  // past the chain; the invulnerable and the immortal live on
  void KillDebug() { Kill(); }
  void Restore();

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void RestoreInternal();

 private:
  void OnMaxValueScaled();
  void Announce(const DamageTakenEventArgs& hit, bool wasAlive);

  int _value = 10;  // what a file gives is the maximum too
  int _maxValue = 0;
  bool _isInvulnerable = false, _isImmortal = false, _deathRaised = false;
};

using DamageValidationEventArgs = HealthBase::DamageValidationEventArgs;
using DamageTakenEventArgs = HealthBase::DamageTakenEventArgs;
using HealValidationEventArgs = HealthBase::HealValidationEventArgs;
using HpChangedEventArgs = HealthBase::HpChangedEventArgs;
