// A blade as it was in one swing, so that its damage can be dealt later as if by that swing.
#pragma once
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"

class WeaponBlow;

// Each physical kind that the blade deals is a hit of its own. A plain value; nothing happens once the blade has gone.
class KeptWeaponHit {
 public:
  struct Manner {
    float Share = 1;  // of the blade's damage
    bool IsUnblockable = false;
    Ptr<WeaponBlow> Blow;  // seen and heard once
    Vec3 CorpsePush;       // only of a hit in the next frame
  };

  explicit KeptWeaponHit(Ref<MeleeWeapon> weapon = nullptr);
  bool IsKept() const { return _weapon && _weapon->Data(); }
  Ref<MeleeWeapon> Weapon() const { return _weapon; }

  int On(Ref<HealthBase> target, float share) const;  // what such a share would be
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
