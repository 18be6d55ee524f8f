// A base class for the trackers of shield powers. IsWielded() returns whether the shield with which the hero blocks has
// the power.
#pragma once
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/player/defence/player_blocker.hpp"

inline Ref<WeaponData> ShieldInHandOf(const Player& hero) {
  const PlayerEquipmentSlot* slot = hero.Blocker().ActiveShieldSlot();
  return slot ? slot->HeldWeaponData() : nullptr;
}

template <class M> class ShieldTracker : public HopliteMechanicTrackerOf<M> {
 protected:
  PlayerBlocker& Blocker() const { return this->Player().Blocker(); }
  Ref<WeaponData> ShieldInHand() const { return ShieldInHandOf(this->Player()); }
  bool IsCarriedBy(Ref<const WeaponData> shield) const {
    return MechanicScaler::AppliesTo(this->Mechanic(), shield.Get());
  }
  bool IsWielded() const { return IsCarriedBy(ShieldInHand()); }
};
