// The element of a weapon, a trap or a claw: each hit tries to start the element's status effect on the target. If the
// target has a pool for the element, the effect starts only once hits have emptied it.
#pragma once
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "game/combat/weapons/weapon.hpp"

class ADot;
class AudioEffect;
class ParticleSystem;

// On a Weapon's object it listens to the weapon's hits and makes the weapon glow. Other attackers call ApplyEffectTo.
class IWeaponElementalDamage : public Component {
 public:
  struct Element {  // all that differs between the elements
    ::DamageType ImposeDamageType, DotDamageType;
    std::string_view VfxAssetAddress, SfxAssetAddress, WeaponVfx;
    ADot* (*EffectOn)(SceneObject& target);

    Ref<ADot> ApplyTo(SceneObject& target, IDamager* damager, float singleDamage, float damagePerSecond,
                      float damageDuration) const;
  };

  int SingleDamage = 5, DamagePerSecond = 5, DamageDuration = 5;

  std::optional<int> RemainingHitsCount() const { return _remainingHitsCount; }  // nullopt: it never runs out
  void SetRemainingHitsCount(std::optional<int> count);
  bool IsUsedUp() const { return _remainingHitsCount && *_remainingHitsCount < 1; }
  const Element& Kind() const { return _element; }
  ::DamageType DamageType() const { return _element.ImposeDamageType; }
  Ref<::Weapon> Weapon() const { return _weapon; }
  std::string_view HitVfxAddress() const { return _element.VfxAssetAddress; }
  std::string_view HitSfxAddress() const { return _element.SfxAssetAddress; }

  void Initialize(std::span<const DamagePair> damages);  // uses only the pairs of its own element

  // Returns the effect, even if it didn't start, or null if the target can't have it. The first overload applies the
  // stats of a hero who holds the weapon.
  Ref<ADot> ApplyEffectTo(SceneObject& target, IDamager* damager);
  Ref<ADot> ApplyEffectTo(SceneObject& target, IDamager* damager, float singleDamage, float damagePerSecond,
                          float damageDuration) const {
    return _element.ApplyTo(target, damager, singleDamage, damagePerSecond, damageDuration);
  }

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 protected:
  explicit IWeaponElementalDamage(::DamageType imposeDamageType);

 private:
  void OnWeaponHits(const ::Weapon::HitArgs& hit);
  Task<> PlayHitSound(Vec3 point);
  Task<> SpawnGlow();
  void UpdateGlow();

  const Element& _element;
  std::optional<int> _remainingHitsCount;
  Ptr<AudioEffect> _sfx;
  Ref<::Weapon> _weapon;
  std::vector<Ref<SceneObject>> _glows;
};

template <const DamageType& Type> class WeaponElementalDamage : public IWeaponElementalDamage {
 public:
  WeaponElementalDamage() : IWeaponElementalDamage(Type) {}
};
class WeaponAirDamage : public WeaponElementalDamage<DamageType::Air> {};
class WeaponColdDamage : public WeaponElementalDamage<DamageType::Cold> {};
class WeaponEarthDamage : public WeaponElementalDamage<DamageType::Earth> {};
class WeaponElectricityDamage : public WeaponElementalDamage<DamageType::Electro> {};
class WeaponFatigueDamage : public WeaponElementalDamage<DamageType::Fatigue> {};
class WeaponFireDamage : public WeaponElementalDamage<DamageType::Fire> {};
class WeaponPetrificationDamage : public WeaponElementalDamage<DamageType::Petrification> {};
class WeaponPoisonDamage : public WeaponElementalDamage<DamageType::Poison> {};
class WeaponStunDamage : public WeaponElementalDamage<DamageType::Stun> {};
class WeaponWaterDamage : public WeaponElementalDamage<DamageType::Water> {};

namespace ElementalDamages {
using Components = std::vector<Ref<IWeaponElementalDamage>>;
using ExistingComponentValidation = FunctionRef<bool(const Components& existing)>;  // true: add another one

// Adds a component for each element among the damages, unless the object has one already and `predicate` doesn't allow
// another. Returns the new components.
Components Add(SceneObject& target, std::span<const DamagePair> damages, ExistingComponentValidation predicate = {});
}  // namespace ElementalDamages
