// A pool of whole points, such as health, mana, stamina or a shield. It has two chains of handlers: one for damage and
// one for healing.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/combat/damage/damage_type.hpp"
#include "game/combat/damage/damage_validation_id.hpp"
#include "game/combat/damage/damager.hpp"
#include "game/combat/health/validation_chain.hpp"
#include "game/core/extra_values_collection.hpp"

class HealthBase : public Component {
 public:
  using CustomData = Tags;  // the tags of a hit: `Get<DamageType>()`, `Has<UnblockableTag>()`, `Add(…)`, `Replace(…)`

  // A hit on its way through the chain. Handlers change `ModifiedDamage` and the tags.
  struct DamageValidationEventArgs : Shared {
    Ref<HealthBase> Sender;
    Tags CustomData;
    Ref<SceneObject> Damager, Owner;
    int OriginalDamage = 0, ModifiedDamage = 0;
  };
  struct DamageTakenEventArgs {
    Ref<HealthBase> Sender;
    float Damage = 0;  // after all handlers have changed it; may be more than the pool had
    Ref<SceneObject> Damager, Owner;
    Ptr<DamageValidationEventArgs> ValidationArgs;

    const Tags& CustomData() const;  // the tags of the hit; empty if there are no ValidationArgs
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
  Event<const DamageTakenEventArgs&> DamageTaken;  // for every hit that wasn't refused, even of 0, and for Kill
  Event<const DamageTakenEventArgs&> Death;        // once a life; raised only by a hit or by Kill
  Event<HealthBase&> Restored, LockedMaxValueChanged;

  ExtraValuesCollection MaxValueScaler{this};     // factors of the maximum
  ExtraValuesCollection LockedMaxValueAdd{this};  // points of the maximum that can't be filled, added up
  bool CanDeadReceiveDamage = false;

  int Value() const { return _value; }
  void SetValue(int value);
  int MaxValue() const;
  void SetMaxValue(int unscaled);
  int LockedMaxValue() const;  // less than the maximum, unless that is 0
  bool IsAlive() const { return _value > 0; }
  float NormalizedValue() const;  // 0 if the maximum is 0
  float CurrentPercent() const { return NormalizedValue(); }

  bool IsInvulnerable() const { return _isInvulnerable; }
  void SetInvulnerable(bool invulnerable) { _isInvulnerable = invulnerable; }
  bool IsImmortal() const { return _isImmortal; }  // never falls below 1
  void SetImmortal(bool immortal) { _isImmortal = immortal; }

  // `TakeDamage(12, this, {DamageType::Slash, UnblockableTag{}})`. Returns null if an empty pool refused the hit.
  Ptr<DamageValidationEventArgs> TakeDamage(int damage, DamageSource damager = nullptr, Tags customData = {});
  // TakeDamage in two steps, for callers that add tags in between.
  Ptr<DamageValidationEventArgs> BeginTakeDamage(int damage, DamageSource damager);
  Ptr<DamageValidationEventArgs> FinishTakeDamage(Ptr<DamageValidationEventArgs> args, DamageSource damager);

  void Heal(int addValue);  // revives an empty pool; a negative value lowers it without raising Death
  void HealPercents(float percents01);
  void Kill(Tags customData = {});  // bypasses the chain; invulnerable and immortal pools survive
  void KillDebug() { Kill(); }
  void Restore();

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void RestoreInternal();

 private:
  void OnMaxValueScaled();
  void Announce(const DamageTakenEventArgs& hit, bool wasAlive);

  int _value = 10;  // the value in the file is also the maximum
  int _maxValue = 0;
  bool _isInvulnerable = false, _isImmortal = false, _deathRaised = false;
};

using DamageValidationEventArgs = HealthBase::DamageValidationEventArgs;
using DamageTakenEventArgs = HealthBase::DamageTakenEventArgs;
using HealValidationEventArgs = HealthBase::HealValidationEventArgs;
using HpChangedEventArgs = HealthBase::HpChangedEventArgs;
