// Lets a follow-up hit look and sound like one of the hero's blade, and fling the body of whom it kills.
#pragma once
#include "game/combat/weapons/melee_weapon.hpp"

// A new one goes with each hit, as one of its tags: `hit.Extra.Add(Make<WeaponBlow>(…))`.
class WeaponBlow : public Shared {
 public:
  struct Look {
    Vec3 CorpsePush;  // the speed that the body gets
    bool PlaysSound = true, ShowsEffect = true;
  };
  WeaponBlow(Ref<MeleeWeapon> weapon, Vec3 from, const Look& look) : _weapon(weapon), _from(from), _look(look) {}

  Ref<MeleeWeapon> Weapon() const { return _weapon; }

  // Each counts once, however often the blow is dealt.
  void Aim(const HealthBase& target);  // where it will be seen
  void Landed(HealthBase& target, const DamageValidationEventArgs& result);

  // The point of a target that faces `from`. Its normal leads back there, level.
  static HitPointInfo PointOn(const HealthBase& target, Vec3 from);

 private:
  void Play(const HealthBase& target) const;

  Ref<MeleeWeapon> _weapon;
  Vec3 _from;
  Look _look;
  std::optional<HitPointInfo> _at;
  bool _hasLanded = false, _hasPushed = false;
};
