// Makes a follow-up hit look and sound like a hit of the hero's blade, and throws the body of an enemy that it kills.
#pragma once
#include "game/combat/weapons/melee_weapon.hpp"

// Make one for each blow, and add that same one to all hits of the blow: `hit.Extra.Add(blow)`.
class WeaponBlow : public Shared {
 public:
  struct Look {
    Vec3 CorpsePush;  // the impulse on each part of the body
    bool PlaysSound = true, ShowsEffect = true;
  };
  WeaponBlow(Ref<MeleeWeapon> weapon, Vec3 from, const Look& look) : _weapon(weapon), _from(from), _look(look) {}

  Ref<MeleeWeapon> Weapon() const { return _weapon; }

  // Both take effect only once, however often the blow is dealt.
  void Aim(const HealthBase& target);  // decides where the effect will be shown
  void Landed(HealthBase& target, const DamageValidationEventArgs& result);

  // The point of the target's body that is nearest to `from`, at half the body's height. Its normal points horizontally
  // towards `from`.
  static HitPointInfo PointOn(const HealthBase& target, Vec3 from);

 private:
  void Play(const HealthBase& target) const;

  Ref<MeleeWeapon> _weapon;
  Vec3 _from;
  Look _look;
  std::optional<HitPointInfo> _at;
  bool _hasLanded = false, _hasPushed = false;
};
