// Allows each blade one effect per action of the hero, or one per frame while he plays no action.
#pragma once
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

class BladeClaims {
 public:
  bool TryClaim(const PairWeaponTracker& power, Ref<const Weapon> blade) {
    const int action = power.PlayingGroup();
    const bool isSameTime = action == _action && (action != PairWeaponTracker::NoGroup || _frame == Time::Frame());
    if (!isSameTime) _claimed.clear();
    _action = action;
    _frame = Time::Frame();
    return AddUnique(_claimed, blade);
  }

 private:
  std::vector<Ref<const Weapon>> _claimed;
  int _action = PairWeaponTracker::NoGroup;
  uint64_t _frame = 0;
};
