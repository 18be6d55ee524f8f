// Added to a shot that was sent back: the elemental damage of the weapon that had shot it.
#pragma once
#include <vector>

#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"

class DamagerAdapter;

// The values are copied, since the archer and his weapon may be gone when the shot lands.
class ReturnedElements : public Component {
 public:
  void Keep(std::span<const Ref<IWeaponElementalDamage>> elements, SceneObject& hero);

 private:
  struct Kept {
    IWeaponElementalDamage::Element Element;
    float SingleDamage, DamagePerSecond, DamageDuration;
  };
  void Apply(const HitInfo& hit);

  std::vector<Kept> _elements;
  Ptr<DamagerAdapter> _damager;
};
