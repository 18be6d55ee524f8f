// Remembers how hard a blade struck in one swing, so that the same damage can be dealt again later.
#pragma once
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"

class WeaponBlow;

// Deals a separate hit for each physical type of damage. Does nothing once the blade is destroyed.
class KeptWeaponHit {
 public:
  struct Manner {
    float Share = 1;  // of the blade's damage
    bool IsUnblockable = false;
    Ptr<WeaponBlow> Blow;  // adds effects and sound, once for all hits
    Vec3 CorpsePush;       // only used by DealNextFrame()
  };

  explicit KeptWeaponHit(Ref<MeleeWeapon> weapon = nullptr);
  bool IsKept() const { return _weapon && _weapon->Data(); }
  Ref<MeleeWeapon> Weapon() const { return _weapon; }

  int On(Ref<HealthBase> target, float share) const;  // this share of the blade's damage, before the target's armour
  void DealNow(Ref<MechanicTracker> source, Ref<HealthBase> target, const Manner& manner) const;
  void DealNextFrame(Ref<MechanicTracker> source, Ref<HealthBase> target, const Manner& manner) const;

 private:
  std::vector<FollowUpHit> HitsOn(HealthBase& target, const Manner& manner) const;
  float PhysicalDamage(const DamagePair& pair, Ref<HealthBase> target) const {
    return _weapon->PhysicalDamage(pair, _attackType, _damageScale, target);
  }

  Ref<MeleeWeapon> _weapon;
  WeaponData::AttackType _attackType = WeaponData::AttackType::Light;
  float _damageScale = 1;
};
