// The powers of the scutum work only while it is the shield that the hero holds.
#pragma once
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"

template <class M> class ScutumTracker : public HopliteMechanicTrackerOf<M> {
 protected:
  Ref<Equipment> HeldShield() const {
    const PlayerEquipmentSlot* slot = this->Player().Blocker().ActiveShieldSlot();
    return IsWielded() ? slot->Instance() : nullptr;
  }
  bool IsWielded() const {
    const PlayerEquipmentSlot* slot = this->Player().Blocker().ActiveShieldSlot();
    return slot && MechanicScaler::AppliesTo(this->Data(), slot->HeldWeaponData().Get());
  }
};
