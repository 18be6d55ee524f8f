// A weapon that is swung. It finds targets by its triggers or by the attacker's queries, and hurts each once per swing.
#pragma once
#include <span>
#include <vector>

#include "game/combat/weapons/weapon.hpp"
#include "game/props/water_object.hpp"

class AudioEffect;
class CharacterBase;
class MeleeWeapon;
class WeaponHitFxPreset;

// Both interfaces are looked up on the touched collider's object and its parents.
class IMeleeHitValidationSource {
 public:
  virtual ~IMeleeHitValidationSource() = default;
  virtual bool ValidateHit(MeleeWeapon& weapon) = 0;  // not called by HitColliders; false: the blade passes through
};
class IMeleeHitCallback {
 public:
  virtual ~IMeleeHitCallback() = default;
  virtual void OnHit(MeleeWeapon& weapon, const HitPointInfo& hitPoint) = 0;
};

class MeleeWeapon : public Weapon, public ISplashesInWater {
 public:
  Event<MeleeWeapon&, Health&> HitTarget;

  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;
  void StartAttack(float duration, WeaponData::AttackType attackType, HitHandler onHit, LayerMask hitLayers,
                   LayerMask environmentLayers, const ::AnimationTags& animationTags) override;
  void StopAttack() override;
  void ForgetHits();  // lets this attack strike everybody again

  bool IsSwinging() const { return _stopAttackAt >= Time::Now(); }
  std::span<const Ref<Health>> HitThisSwing() const { return _hitHealth; }
  bool HasHit(Ref<Health> health) const;
  Vec3 CachedVelocity() const { return _cachedVelocity; }
  Vec3 TipPosition() const { return (_tip ? *_tip : Tf()).Position(); }

  // Strikes what a query found, and returns whether it struck any Health. Objects in `set` are skipped, and those that
  // are struck are added to it, so that several weapons can share one blow. Only the target's armour wears the weapon,
  // and only the dead are pushed.
  bool HitColliders(std::span<const Ref<Collider>> overlapped, WeaponData::AttackType attackType,
                    std::vector<Ref<SceneObject>>* set = nullptr, const Tags& customData = {});

  bool DealPhysicalDamage(Health& hp, const Tags& customData = {});  // whether any damage got through
  float PhysicalDamage(const DamagePair& pair, WeaponData::AttackType attackType, float damageScale,
                       Ref<HealthBase> target) const;
  int EstimateDamageTo(Ref<CharacterBase> target, WeaponData::AttackType attackType, float damageScale = 1,
                       const Tags& hitData = {}) const;

  // Effects and sounds (melee_weapon_effects.cpp).
  static Ref<AudioEffect> HitSfxOf(const CharacterBase& character, Ref<AudioEffect> fleshSfx);
  Ref<AudioEffect> HitSfxOn(Ref<CharacterBase> character) const;
  static bool ShowsFleshHit(const CharacterBase& character);
  Ref<Template> FleshHitVfxOn(const Health& hp) const;
  void HitFleshVfx(const HitPointInfo& hitPoint, Ref<Template> effect = nullptr) const;  // null: the weapon's own
  void PlayEnvironmentHitFx(const Collider& other, const HitPointInfo& hitPoint) const;
  void ApplyImpulseTo(const Health& hp) const;  // throws the ragdoll of a killed target

  void OnFrame() override;
  void OnTriggerEnter(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  struct RecentTouch {
    Ref<Collider> What;
    double Until;
  };
  bool NoteTouch(Collider& other);
  bool StrikeByTrigger(Collider& other, const HitPointInfo& hitPoint);
  void StrikeEnvironment(Collider& other, const HitPointInfo& hitPoint);
  bool Strike(Health& hp, Collider& collider, const HitPointInfo& hitPoint, Tags tags, Name foundBy);
  void Push(const Collider& other) const;
  Ref<Collider> NearestTarget(std::span<const Ref<Collider>> overlapped) const;
  HitPointInfo GetHitPoint(const Collider& other) const;
  std::optional<PierceShieldTag> RollShieldPierce() const;
  bool StrikesSeveral() const { return !_data || _data->CanDealMultipleDamage(); }

  Ptr<AudioEffect> _swingSfx, _hitFleshSfx;
  Ptr<Template> _hitFleshVfx;
  Ptr<WeaponHitFxPreset> _hitFxPreset;

  Ref<Transform> _tip;
  Vec3 _lastPosition, _cachedVelocity, _tipLastPosition, _tipCachedVelocity;
  double _stopAttackAt = -1;
  std::vector<RecentTouch> _hits;
  std::vector<Ref<Health>> _hitHealth;
  bool _damagedAnyoneThisAttack = false;
};
