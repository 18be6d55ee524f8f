// The swings of one leap. Each weapon swings once: from an event of the leap's animation, or from the landing if that
// comes first.
#pragma once
#include <array>

#include "game/combat/weapons/melee_weapon.hpp"

class ITransitionResult;
class PlayerAttacker;

class LeapStrikeSwing : public Shared {
 public:
  LeapStrikeSwing(PlayerAttacker& attacker, Ref<MeleeWeapon> right, Ref<MeleeWeapon> left, AnimationTags::Tag tags);

  void Follow(ITransitionResult& leaping);
  void Strike(Ref<Collider> body);  // with all weapons of the leap
  bool HasHit(Ref<Health> health) const;
  void Finish();  // ends the swings and resets the weapons' attack modifiers

 private:
  struct Blade {
    Ref<MeleeWeapon> Weapon;
    bool HasBegun = false, IsSwinging = false;
  };
  void Begin(Blade& blade);
  void End(Blade& blade) const;
  Blade& Single() { return _blades[0].Weapon ? _blades[0] : _blades[1]; }

  const Ref<PlayerAttacker> _attacker;
  const AnimationTags _tags;
  std::array<Blade, 2> _blades;  // right and left
  std::vector<Ref<Health>> _hit;
};
